#include "standin/picture_family.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <map>
#include <memory>
#include <mutex>

#include "platform/clips/clip_draw.h"
#include "platform/device/from_files.h"
#include "platform/paint/color.h"
#include "standin/look_book.h"

Wanted::Wanted(std::string_view path) {
    name = path.substr(path.rfind('/') + 1);
    name.resize(std::min(name.find('.'), name.size()));
    size_t digits = name.size();
    while (digits > 0 && isdigit(uint8_t(name[digits - 1])) && name.size() - digits < 12) --digits;
    if (digits < name.size()) number = strtoll(name.c_str() + digits, nullptr, 10);
    while (digits > 0 && name[digits - 1] == '_') --digits;
    family = name.substr(0, digits);
    std::transform(family.begin(), family.end(), family.begin(), [](char c) { return char(tolower(c)); });
}

std::string Wanted::model() const {
    const size_t digit = name.find_first_of("0123456789");
    return digit == std::string::npos ? "0" : name.substr(digit);
}

// --- families ------------------------------------------------------------------------------------------------------
static std::multimap<std::string, PictureFamily::Draw>& families() {
    static std::multimap<std::string, PictureFamily::Draw> all;
    return all;
}

PictureFamily::PictureFamily(std::initializer_list<const char*> names, Draw draw) {
    for (const char* name : names) families().emplace(name, draw);
}

Drawing PictureFamily::draw(const Wanted& wanted, float density) {
    const std::string& family = wanted.family;
    auto found = families().find(family);
    for (size_t length = family.size(); found == families().end() && length > 0; --length)
        found = families().find(family.substr(0, length) + "*");
    if (found == families().end()) return {};
    if (families().count(found->first) > 1) report({"a second PICTURES draws the family ", found->first});
    return found->second(wanted, density);
}

// --- drawing -------------------------------------------------------------------------------------------------------
PictureSheet::PictureSheet(float width, float height, float density)
    : _density(density), _drawing(int(std::lround(width * density)), int(std::lround(height * density))) {}

void PictureSheet::group(const std::string& name, float x, float y, float size, const Inks& inks, bool rim) {
    const Transform place = scaled(_density, _density) * moved(x, y) * scaled(size, size);
    constexpr float WIDTH = 3.6f;  // however large the group is
    if (rim) _drawing.rim(name, place, {WIDTH / size});
    _drawing.draw(name, place, inks);
}

void PictureSheet::model(const std::string& id, const char* pose, float x, float y, float size) {
    drawModel(_drawing, scaled(_density, _density) * moved(x, y) * scaled(size, size), ClipKind::Body, id, pose);
}

// Many items look like one of a hundred things: each of those is painted once in a size.
Drawing iconPicture(const std::string& group, float size, float density) {
    static FromFiles<std::map<std::pair<std::string, float>, Drawing>> drawn;
    if (drawn->size() > 300) drawn->clear();
    Drawing& known = (*drawn)[{group, density}];
    if (known.width()) return known;
    PictureSheet sheet(ICON_SIDE, ICON_SIDE, density);
    sheet.group(group, ICON_SIDE / 2, ICON_SIDE / 2, size, {}, true);

    struct Painted {
        const Drawing drawing;
        Bitmap bitmap;
        std::once_flag once;
    };

    const std::shared_ptr<Painted> painted(new Painted{sheet.take(), {}, {}});
    known = Drawing(painted->drawing.width(), painted->drawing.height());
    known.then([painted](Bitmap& to) {
        std::call_once(painted->once, [&] { painted->bitmap = painted->drawing.paint(); });
        to.rgba = painted->bitmap.rgba;
    });
    return known;
}

Drawing iconPicture(const DrawnIcon& icon, float density) {
    constexpr float SIZE = .79f, MIDDLE = ICON_SIDE / 2;
    const ShapeBox box = shapeBox(icon.base);
    const bool rim = box.bottom - box.top <= ICON_SIDE / SIZE;  // where the base fills the square, the emblem has it
    PictureSheet sheet(ICON_SIDE, ICON_SIDE, density);
    sheet.group(icon.base, MIDDLE, MIDDLE, SIZE, {{{"main", icon.main}, {"trim", icon.trim}}}, rim);
    if (!icon.emblem.empty()) {
        const Point at = shapeJoint(icon.base);
        sheet.group(icon.emblem, MIDDLE + SIZE * at.x, MIDDLE + SIZE * at.y, SIZE * icon.size,
                    {{{"main", icon.ink}, {"trim", shade(icon.ink, -.4f)}}}, !rim);
    }
    return sheet.take();
}

Drawing tightPicture(const std::string& group, float density, bool rim) {
    const ShapeBox box = shapeBox(group, rim);
    constexpr float MARGIN = 1;  // for smooth edges
    PictureSheet sheet(box.right - box.left + 2 * MARGIN, box.bottom - box.top + 2 * MARGIN, density);
    sheet.group(group, MARGIN - box.left, MARGIN - box.top, 1, {}, rim);
    return sheet.take();
}

Drawing fittedPicture(const std::string& group, float density) {
    PictureSheet sheet(ICON_SIDE, ICON_SIDE, density);
    const ShapeBox box = shapeBox(group);
    const float width = box.right - box.left, height = box.bottom - box.top,
                size = (ICON_SIDE - 6) / std::max(width, height);
    sheet.group(group, ICON_SIDE / 2 - size * (box.left + width / 2), ICON_SIDE / 2 - size * (box.top + height / 2),
                size, {}, true);
    return sheet.take();
}

Drawing clearPicture() { return {1, 1}; }
