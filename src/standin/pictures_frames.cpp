// The frames around players' heads: a metal by their number, and from number 1 an ornament at the corners.
#include "frame/edition.h"
#include "standin/picture_family.h"

PICTURES(headFrames, "headframe") {
    constexpr Color METALS[] = {{232, 190, 110}, {236, 90, 85}, {111, 170, 255}, {47, 179, 162}, {190, 105, 255}};
    const size_t look = wanted.number > 0 ? 1 + size_t((wanted.number - 1) % 4) : 0;
    PictureSheet sheet(100, 100, density);
    sheet.group(marlo() ? "frame-round" : "frame-square", 50, 50, 1, {{{"metal", METALS[look]}}});
    if (look && !marlo()) sheet.group("frame-ornament-" + std::to_string(look), 50, 50, 1);
    return sheet.take();
}
