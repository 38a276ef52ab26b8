// The expedition's six-sided tiles, in the colours of each level's land, and the props on them.
#include <algorithm>
#include <cmath>

#include "standin/picture_family.h"
#include "standin/scenes.h"

namespace {
// The light of a level's land. `part` is how strongly it colours the tiles.
struct Light {
    float r, g, b, part;
};

Light lightOf(const Wanted& wanted) {
    constexpr Light STARS{.95f, .85f, 1.5f, .6f}, MEADOW{1, 1, 1, 0}, WOOD{.75f, 1.1f, .95f, .35f},
        CANYON{1.35f, .95f, .72f, .7f}, BLOSSOM{1.3f, .88f, 1.08f, .6f}, SNOW{1.08f, 1.2f, 1.4f, .75f};
    constexpr Light LIGHTS[] = {STARS, MEADOW, WOOD, CANYON, BLOSSOM, SNOW};
    return LIGHTS[wanted.among(std::size(LIGHTS))];
}

// A group around the middle of a tile. Trees reach out of it.
Drawing tile(const Wanted& wanted, const std::string& group, float height, float middle, float density) {
    constexpr float WIDTH = 164, AROUND = 50;
    const auto pixels = [density](float units) { return int(std::lround(units * density)); };
    Drawing drawing(pixels(WIDTH), pixels(height),
                    {pixels(-AROUND), pixels(middle - 145), pixels(WIDTH + 2 * AROUND), pixels(295)});
    drawing.draw("expedition/" + group, scaled(density, density) * moved(WIDTH / 2, middle));
    const Light light = lightOf(wanted);
    if (light.part > 0)
        drawing.then([light](Bitmap& bitmap) {
            for (size_t i = 0; i < bitmap.rgba.size(); i += 4) {
                uint8_t* pixel = &bitmap.rgba[i];
                const float grey = .3f * pixel[0] + .59f * pixel[1] + .11f * pixel[2];
                const float tints[] = {light.r, light.g, light.b};
                for (int c = 0; c < 3; ++c)
                    pixel[c] =
                        uint8_t(std::min(float(pixel[3]), pixel[c] * (1 - light.part) + grey * tints[c] * light.part));
            }
        });
    return drawing;
}

// "exped_thicket-2_1" is the second kind in the first level.
Drawing tile(const Wanted& wanted, const char* group, float density) {
    const size_t dash = wanted.family.find('-');
    const std::string kind = dash == wanted.family.npos ? "1" : wanted.family.substr(dash + 1);
    return tile(wanted, group + kind, 189, 94.5f, density);
}

struct Prop {
    const char *suffix, *group, *colour = "FFFFFF";
    bool lit = false;
};

constexpr Prop PROPS[] = {{"1", "spring"},
                          {"2", "shrine"},
                          {"3", "lever"},
                          {"3_1", "lever-pulled"},
                          {"4", "barricade"},
                          {"5", "lookout"},
                          {"6", "circle", "6E4AA0"},
                          {"6_1", "circle", "D08CFF", true},
                          {"6_20", "circle", "3A62A8"},
                          {"6_21", "circle", "6FD0FF", true},
                          {"7_1", "portal", "A868F0"},
                          {"7_2", "portal", "3F9CF0"},
                          {"7_3", "portal", "F0A030"},
                          {"14_1", "warning"}};
}  // namespace

PICTURES(ground, "exped_ground*") { return tile(wanted, "tile-free-", density); }
PICTURES(thicket, "exped_thicket*") { return tile(wanted, "tile-wood-", density); }
PICTURES(crag, "exped_crag*") { return tile(wanted, "tile-crag-", density); }
PICTURES(edge, "exped_base") { return tile(wanted, "shore", 96, -20, density); }

PICTURES(blockProps, "exped_prop*") {
    for (const Prop& prop : PROPS) {
        if (wanted.model() != prop.suffix) continue;
        const Inks inks{{{"magic", ink(prop.colour)}, {"shine", shade(ink(prop.colour), .75f)}}};
        PictureSheet sheet(134, 134, density);
        if (prop.lit) sheet.group("exped-light", 67, 122, 1, inks);
        sheet.group(std::string("exped-") + prop.group, 67, 122, 1, inks, true);
        return sheet.take();
    }
    return {};
}
