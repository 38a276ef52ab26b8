// The landscapes of the campaign's chapters, and the map that shows them all.
#include <utility>

#include "standin/picture_family.h"
#include "standin/scenes.h"

namespace {
// x and y: where its island lies on the map, as in the layout UIMap.
constexpr struct Chapter {
    const char *land, *landmark;
    float x, y;
} CHAPTERS[] = {{"town", "building-mall", 160, 820},     {"forest", "building-crystal", 480, 770},
                {"canyon", "building-arena", 190, 490},  {"heaven", "building-temple", 470, 400},
                {"abyss", "building-inferno", 740, 560}, {"snow", "building-gate", 812, 800}};

void paintSea(SceneryPen& pen, float width) {
    pen.bands({{0, ink("2E2F74")}, {150, ink("7B50A6")}, {250, ink("F0A08C")}});
    pen.stars(40, width, 180, 5);
    pen.group("moon", 620, 200, .6f);
    pen.box({0, 250, width, 1030}, ink("5FB4C8"), ink("24407E"));
    Chance chance(9);
    for (int i = 0; i < 70; i++) {
        const float x = chance.between(0, width), y = chance.between(270, 1100);
        pen.path({{x, y}, {x + 12, y - 5}, {x + 24, y}, {x + 36, y - 5}}, 3, ink("E4F6FF"), .25f);
    }
}

void paintRoute(SceneryPen& pen, const Chapter& from, const Chapter& to) {
    constexpr int DOTS = 14;
    for (int i = 0; i < DOTS; i++) {
        const float part = float(i) / DOTS;
        pen.ellipse(from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part, 6, 5, ink("FFF3C4"), .9f);
    }
}

void paintIsland(SceneryPen& pen, const Chapter& chapter) {
    const Land& land = lookBook().land(chapter.land);
    const float x = chapter.x, y = chapter.y;
    pen.ellipse(x, y + 20, 142, 60, ink("E4F6FF"), .3f);
    pen.ellipse(x, y + 16, 124, 52, shade(land.floor[1], -.3f), 1, land.floor[2]);
    pen.ellipse(x, y - 2, 128, 52, ink("FFF7E6"));
    pen.ellipse(x, y - 2, 124, 48, land.floor[0], 1, land.floor[1]);
    for (const float aside : {-88.f, 88.f})
        pen.group("tree", x + aside, y - 4, .45f, {{{"leaf", shade(land.floor[1], -.15f)}}}, true);
    pen.group(chapter.landmark, x, y + 10, .62f, {}, true);
}
}  // namespace

// Without grass: what lies on the ground passes by on a strip of its own.
PICTURES(chapterLands, "map_up") {
    Land land = lookBook().land(CHAPTERS[size_t(wanted.number + 5) % std::size(CHAPTERS)].land);
    land.grass = false;
    land.ground.clear(), land.wings.clear();
    land.horizon = 566;
    const bool moon =
        !std::exchange(land.moon, {}).group.empty();  // its light must not reach the horizon, which passes by
    SceneryPen pen(720, 1280, density);
    paintLand(pen, land, .76f);
    if (moon) pen.group("moon", 600, 170, .7f);
    const Color near = mix(land.floor[1], land.floor[2], .4f);
    pen.hill({{0, 640}, {720, 640}}, 960, mix(land.floor[0], ink("FFF0C0"), .3f), land.floor[1], 3);  // the road
    pen.hill({{0, 945}, {720, 945}}, 1280, near, land.floor[2], 4);
    paintFront(pen, land);
    return pen.drawing().take();
}

PICTURES(campaignMap, "campaign_map") {
    constexpr float WIDTH = 960;  // that of a tablet
    SceneryPen pen(WIDTH, 1280, density);
    paintSea(pen, WIDTH);
    for (size_t i = 1; i < std::size(CHAPTERS); i++) paintRoute(pen, CHAPTERS[i - 1], CHAPTERS[i]);
    for (const Chapter& chapter : CHAPTERS) paintIsland(pen, chapter);
    return pen.drawing().take();
}
