#include <algorithm>
#include <cmath>

#include "frame/edition.h"
#include "standin/scenery_pen.h"

namespace {
constexpr CityLayer LAYERS[] = {{2300, 1066, 214}, {2360, 916, 214}, {2300, 640, 350},
                                {2180, 500, 290},  {2070, 390, 250}, {1950, 0, 560}};

// A terrace with trees, grass and a winding path. Buildings of the layout stand on it.
struct Terrace {
    float top, wave;  // its edge lies between the two, from the top
    const char *upper, *lower, *path, *grass, *petals, *trees;
    float pathDown, treeSize;
};
constexpr Terrace STREET = {936, 30, "F2C98C", "E2A268", "FFE9BE", "C07F45", "FFF3D0", "", 112, 0},
                  GREEN = {738, 36, "3F9C94", "4FB39C", "F4E3B0", "2B8378", "FFD0DC", "2F8F86", 146, .58f},
                  VIOLET = {562, 44, "6F63A8", "8E78B4", "C9B4E0", "5C5490", "EBD9FF", "5C8FA0", 104, .4f};

std::vector<Point> edge(const CityLayer& layer, float top, float wave, uint32_t seed) {
    Chance chance(seed);
    std::vector<Point> points;
    bool low = false;
    for (float x = 0; x < layer.width + 200; x += chance.between(150, 220), low = !low)
        points.push_back({x, top + (low ? wave : 0) + chance.between(-.2f, .2f) * wave});
    return points;
}

void paintTerrace(SceneryPen& pen, const CityLayer& layer, const Terrace& terrace, uint32_t seed) {
    const float foot = layer.top + layer.height;
    pen.hill(edge(layer, terrace.top, terrace.wave, seed), foot, ink(terrace.upper), ink(terrace.lower), 5);
    Chance chance(seed * 7);
    std::vector<Point> way;
    for (float x = -40; x < layer.width + 160; x += 140)
        way.push_back({x, terrace.top + terrace.pathDown + chance.between(-18, 18)});
    pen.path(way, terrace.pathDown / 6, ink(terrace.path), .45f);
    for (float x = 40; x < layer.width; x += chance.between(70, 150)) {
        const float down = terrace.top + chance.between(.35f, 1) * (foot - terrace.top - 40);
        if (chance.next() >> 9 & 1)
            pen.group("tuft", x, down, chance.between(.8f, 1.1f), {{{"leaf", ink(terrace.grass)}}});
        else
            pen.group("flowers", x, down, .9f, {{{"petal", ink(terrace.petals)}}});
    }
    if (terrace.treeSize > 0)
        for (float x = 20; x < layer.width; x += chance.between(150, 330))
            pen.group("tree", x, terrace.top + terrace.wave + chance.between(8, 26),
                      terrace.treeSize * chance.between(.8f, 1.05f),
                      {{{"leaf", shade(ink(terrace.trees), chance.between(-.08f, .1f))}}}, true);
}
}  // namespace

CityLayer cityLayer(int64_t number) { return LAYERS[size_t(std::clamp<int64_t>(number, 1, 6) - 1)]; }

Drawing drawnCity(int64_t number, float density) {
    const CityLayer layer = cityLayer(number);
    SceneryPen pen(layer.width, layer.height, density, layer.top);
    const float foot = layer.top + layer.height;
    switch (std::clamp<int64_t>(number, 1, 6)) {
        case 1: {
            const std::vector<Point> front = edge(layer, 1084, 24, 3);
            pen.rim(front, 4, ink("FFE3B0"));
            pen.ridge(front, foot, ink("7A4668"), ink("4A2E5A"));
            break;
        }
        case 2:
            paintTerrace(pen, layer, STREET, 5);
            break;
        case 3:
            paintTerrace(pen, layer, GREEN, 11);
            break;
        case 4:
            paintTerrace(pen, layer, VIOLET, 17);
            break;
        case 5:
            pen.ridge(edge(layer, 425, 80, 23), foot, ink("A873AE"), ink("D98F9E"));
            pen.skyline(-10, 600, .78f, 56, 9, ink("8C5C9C"));
            break;
        default: {
            pen.bands({{0, ink("35357F")}, {361, ink("7C55A8")}, {671, ink("EE8A86")}});
            pen.stars(120, layer.width, 330, 5);
            const Point moon{layer.width / 2 + (marlo() ? -30.f : 463.f), 296};  // seen where the town begins
            pen.group("moon", moon.x, moon.y, .8f);
            Chance chance(31);
            for (float x = 120; x < layer.width; x += chance.between(190, 330)) {
                const bool below = std::abs(x - moon.x) < 120;  // it rests on a cloud, and none crosses its face
                const float y = chance.between(270, 440), size = chance.between(.45f, 1.1f);
                pen.group("cloud", x, below ? std::max(y, moon.y + 64) : y, size, {{}, 0, .55f});
            }
        }
    }
    return pen.drawing().take();
}

// Paper lanterns on a cord from one side of the screen to the other.
Drawing drawnGarland(float density) {
    constexpr float TOP = 116, WIDTH = 720, LEFT = 12, RIGHT = 4, SAG = 45;  // of the cord's ends and its middle
    SceneryPen pen(WIDTH, 104, density, TOP);
    pen.drawing().line("M-20 " + std::to_string(int(TOP + LEFT)) + "C240 " + std::to_string(int(TOP + LEFT + 60)) +
                           " 480 " + std::to_string(int(TOP + RIGHT + 60)) + " 740 " +
                           std::to_string(int(TOP + RIGHT)) + "",
                       pen.place(0, 0, 1, 1), 2.5f, ink("3A2440"));
    for (int i = 1; i <= 5; ++i) {
        const float along = .12f + .76f * float(i) / 6, hangs = 4 * along * (1 - along) * SAG;
        pen.drawing().draw("hanging-lantern",
                           pen.place(-20 + 760 * along, TOP + LEFT - 8 * along + hangs + 17, .62f, .62f), {{}, -.16f},
                           1);
    }
    return pen.drawing().take();
}
