// What stands at the foot of a short list: travellers who rest by their fire, on paper and at night.
#include "standin/picture_family.h"

PICTURES(rest, "rest_paper", "rest_night") {
    constexpr float WIDTH = 600, HEIGHT = 170, FOOT = 160, MIDDLE = WIDTH / 2;
    constexpr Color PAPER[] = {{0xF0, 0xDD, 0xB4}, {0xE2, 0xC6, 0x94}, {0xF6, 0xE8, 0xC8}, {0xD9, 0xC2, 0x8C}},
                    NIGHT[] = {{0x44, 0x36, 0x74}, {0x2C, 0x22, 0x50}, {0x8E, 0x5C, 0x74}, {0x36, 0x42, 0x76}};
    const Color* colors = wanted.name == "rest_paper" ? PAPER : NIGHT;
    PictureSheet sheet(WIDTH, HEIGHT, density);
    sheet.group("rest-land", MIDDLE, FOOT, 1,
                {.slots = {{"far", colors[0]}, {"near", colors[1]}, {"way", colors[2]}, {"leaf", colors[3]}}});
    sheet.group("building-tents", MIDDLE - 140, FOOT - 20, .56f);
    sheet.group("rest-lamp", MIDDLE + 116, FOOT - 12, 1);
    sheet.model("225161", "ready", MIDDLE - 52, FOOT - 7, .33f);
    sheet.model("315121", "ready", MIDDLE + 58, FOOT - 7, .33f);
    sheet.group("rest-fire", MIDDLE, FOOT - 2, 1);
    return sheet.take();
}
