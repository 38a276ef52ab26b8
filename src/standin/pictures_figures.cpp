// Heroes, supporters and the player's role: heads and whole figures.
#include "standin/pictures_figures.h"

#include <algorithm>
#include <cmath>

#include "platform/clips/clip_draw.h"

namespace {
// Cuts the corners, in pixels.
void roundOff(Bitmap& bitmap, float radius) {
    const float right = float(bitmap.width) - radius, bottom = float(bitmap.height) - radius;
    for (int y = 0; y < bitmap.height; ++y)
        for (int x = 0; x < bitmap.width; ++x) {
            const float px = float(x) + .5f, py = float(y) + .5f;
            const float dx = std::max({radius - px, px - right, 0.f}), dy = std::max({radius - py, py - bottom, 0.f});
            const float inside = std::clamp(radius - std::hypot(dx, dy) + .5f, 0.f, 1.f);
            if (inside >= 1) continue;
            uint8_t* pixel = &bitmap.rgba[(size_t(y) * size_t(bitmap.width) + size_t(x)) * 4];
            for (int i = 0; i < 4; ++i) pixel[i] = uint8_t(float(pixel[i]) * inside + .5f);
        }
}

// How far a figure reaches below its feet. Its faint light doesn't count, since nobody sees where it is cut off.
float depthOf(const std::string& model, const char* pose) {
    constexpr float FOOT = 20, DENSITY = .25f;
    PictureSheet sheet(480, 140, DENSITY);
    sheet.model(model, pose, 240, FOOT, 1);
    const Bitmap below = sheet.take().paint();
    for (size_t i = below.rgba.size(); i > 3; i -= 4)
        if (below.rgba[i - 1] > 8) return float((i - 1) / 4 / size_t(below.width) + 1) / DENSITY - FOOT;
    return 0;
}

// The scale of a figure, and how far it is moved up to make room for what reaches below its feet.
struct Fit {
    float size, raised;
};

// As large as it is, or as much smaller as wide wings, a tall hat or tentacles need to stay inside `room`, which lies
// around the feet.
Fit fitWithin(const ShapeBox& room, const std::string& model, const char* pose) {
    const ShapeBox box = modelBox(ClipKind::Body, model, pose);
    const float depth = box.bottom > room.bottom ? std::max(depthOf(model, pose), room.bottom) : room.bottom;
    const float size =
        1 / std::max({1.f, box.left / room.left, box.right / room.right, (box.top - depth) / (room.top - room.bottom)});
    return {size, std::max(0.f, depth * size - room.bottom)};
}

Drawing portrait(const std::string& model, float density) {
    constexpr float SIZE = 400 / 240.f;  // puppets are 240 high, their hats, weapons and rims come on top
    PictureSheet sheet(480, 500, density);
    const ShapeBox room{-218 / SIZE, -478 / SIZE, 258 / SIZE, 20 / SIZE};
    const Fit fit = fitWithin(room, model, "ready");
    sheet.model(model, "ready", 220, 480 - SIZE * fit.raised, SIZE * fit.size);
    return sheet.take();
}

}  // namespace

Drawing headPicture(const std::string& model, float density, float radius) {
    PictureSheet sheet(ICON_SIDE, ICON_SIDE, density);
    sheet.model(model, "bust", 47, 130, .52f);  // the chin stays above a cell's stars
    Drawing drawing = sheet.take();
    drawing.then([radius = radius * density](Bitmap& bitmap) { roundOff(bitmap, radius); });
    return drawing;
}

PICTURES(heads, "herohead*", "activityherohead*", "herorewardhead*") { return headPicture(wanted.model(), density); }
PICTURES(roundHeads, "heroroundhead*", "headcircle*") { return headPicture(wanted.model(), density, ICON_SIDE / 2); }

PICTURES(portraits, "herodraw*", "heromvp*", "herosee*", "herocutsee*", "hero_body*") {
    return portrait(wanted.model(), density);
}

PICTURES(roles, "role") { return portrait(wanted.number == 2 ? "144041" : "131011", density); }

PICTURES(supporters, "support*") {  // the fourth profession, any camp
    if (wanted.family.find("_bg") != std::string::npos) return {};
    const int64_t number = wanted.number % 1000;
    const std::string model = std::to_string(10000 * (1 + number % 5) + 4000 + number);
    const bool head = wanted.family == "support_head" || wanted.family == "support_activity";
    return head ? headPicture(model, density) : portrait(model, density);
}

bool isPortrait(const Wanted& wanted) {
    for (const char* start : {"herodraw", "heromvp", "herosee", "hero_body", "support_show", "unknown"})
        if (wanted.family.rfind(start, 0) == 0) return true;
    return wanted.family == "role";
}

// At the puppet's own size, which is all that scenes need: the login shows five of them in its first frame.
static constexpr Rect STANDING_BOX{-132, -12, 288, 300};  // around the feet

static Drawing standing(const Wanted& wanted, float density) {
    PictureSheet sheet(STANDING_BOX.width, STANDING_BOX.height, density);
    const ShapeBox room{STANDING_BOX.x, -STANDING_BOX.height - STANDING_BOX.y, STANDING_BOX.x + STANDING_BOX.width,
                        -STANDING_BOX.y};
    const Fit fit = fitWithin(room, wanted.model(), "ready");
    sheet.model(wanted.model(), "ready", -room.left, -room.top - fit.raised, fit.size);
    return sheet.take();
}

PICTURES(standingHeroes, "standing*") { return standing(wanted, density); }

// A hero against the light, of whom one sees little more than the rim.
PICTURES(unknownHeroes, "unknown*") {
    Drawing drawing = standing(wanted, density);
    drawing.then([](Bitmap& bitmap) {
        constexpr int DUSK[] = {0x25, 0x1A, 0x62};
        const Color paper = Rim().color;
        for (size_t i = 0; i < bitmap.rgba.size(); i += 4) {
            uint8_t* pixel = &bitmap.rgba[i];
            const int seen = pixel[3];
            const int off = std::abs(pixel[0] * 255 - paper.r * seen) + std::abs(pixel[1] * 255 - paper.g * seen) +
                            std::abs(pixel[2] * 255 - paper.b * seen);
            if (off < 6 * 255) continue;
            for (int c = 0; c < 3; ++c) pixel[c] = uint8_t((pixel[c] * 25 + DUSK[c] * seen / 255 * 75) / 100);
        }
    });
    return drawing;
}

Figures::Standing standingHero(const std::string& model, Point foot, float size, bool mirrored) {
    const auto [x, y, width, height] = STANDING_BOX;
    const float left = mirrored ? -x - width : x;
    const Rect place{foot.x + left * size, foot.y + y * size, width * size, height * size};
    return {"look/standing_" + model, place, mirrored, {Motion::Breathe}, {place.x + place.width / 2, place.y}};
}
