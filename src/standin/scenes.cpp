#include "standin/scenes.h"

#include <algorithm>
#include <cmath>

#include "standin/pictures_figures.h"

namespace {
constexpr Color lamplight{0xFF, 0xF0, 0xC0}, shadow{0x1A, 0x10, 0x30};
constexpr Size header{700, 190};
constexpr Point sceneHero{590, 650}, headerHero{392, 178};  // their feet, from the top

void paintAir(SceneryPen& pen, const Land& land, Size all, int count) {
    if (land.air.empty()) return;
    const bool shines = land.air == "embers" || land.air == "fireflies", petals = land.air == "petals";
    const Color color = ink(land.air == "snow"     ? "FFFFFF"
                            : petals               ? "FFD0DC"
                            : land.air == "embers" ? "FFA850"
                                                   : "EEFFA8");
    Chance chance(77);
    for (int i = 0; i < count; ++i) {
        const float x = chance.between(0, all.width), y = chance.between(0, all.height), size = chance.between(2, 4.5f);
        if (shines) pen.glow(x, y, size * 4, color, .5f);
        pen.ellipse(x, y, petals ? size * 1.7f : size, size, color, chance.between(.5f, .9f));
    }
}

Inks inksOf(const Land& land) {
    return {{{"far", land.ridges[0]}, {"mid", land.ridges[1]}, {"near", land.ridges[2]}, {"light", lamplight}}};
}

// The dark paper in front, and its edge in the light.
Color frontOf(const Land& land) { return mix(land.floor[2], ink("150F26"), .5f); }
Color edgeOf(const Land& land) { return mix(frontOf(land), land.sky[3], .5f); }

void paintWing(SceneryPen& pen, const Land& land, size_t side, Point corner, float size) {
    const std::string& group = land.wings[side];
    const float wide = side ? -size : size;
    pen.drawing().draw(group, pen.place(corner.x + 2.5f * wide, corner.y - 3 * size, wide, size),
                       {{{"front", edgeOf(land)}}, 0, 1, true}, 0, 1);
    pen.drawing().draw(group, pen.place(corner.x, corner.y, wide, size),
                       {{{"front", frontOf(land)}, {"edge", edgeOf(land)}}});
}

// What stands on the horizon, as often as it takes, in turn with its mirror image.
void paintHorizon(SceneryPen& pen, const Land& land, float y, float size) {
    if (land.back.empty()) return;
    float mirror = 1;
    for (float left = 0; left < 720; left += 720 * size, mirror = -mirror)
        pen.drawing().draw(land.back, pen.place(mirror > 0 ? left : left + 720 * size, y, mirror * size, size),
                           inksOf(land));
}

// Terraces of paper from the horizon to the front, and a way that leads over them.
void paintGround(SceneryPen& pen, const Land& land) {
    Chance chance(land.seed);
    const Color colors[] = {land.floor[0], mix(land.floor[0], land.floor[1], .6f), land.floor[1],
                            mix(land.floor[1], land.floor[2], .4f), mix(land.floor[1], land.floor[2], .75f)};
    const float tops[] = {land.horizon, 690, 850, 1010}, waves[] = {12, 22, 30, 36};
    for (size_t i = 0; i < 4; ++i) {
        std::vector<Point> points;
        for (const float x : {0.f, 170.f, 370.f, 560.f, 720.f})
            points.push_back({x, tops[i] + chance.between(-1, 1) * waves[i]});
        pen.hill(points, i < 3 ? tops[i + 1] + 60 : 1280, colors[i], colors[i + 1], 3 + float(i) * .5f,
                 mix(colors[i], lamplight, .6f));
    }
    if (!land.ground.empty())
        pen.group(land.ground, 0, land.horizon, 1,
                  {{{"way", mix(land.floor[0], lamplight, .55f)}, {"deep", shade(land.floor[1], -.35f)}}});
    if (!land.grass) return;
    for (int i = 0; i < 9; ++i)
        pen.group("tuft", chance.between(10, 710), land.horizon + 90 + float(i) * 50, .7f + .07f * float(i),
                  {{{"leaf", shade(colors[size_t(i / 3 + 1)], -.28f)}}});
}

// A group as large as `room` allows, with its foot at x, y.
void stand(SceneryPen& pen, const std::string& group, Point foot, Size room) {
    const ShapeBox box = shapeBox(group);
    const bool planted = box.bottom < -box.top / 3;  // buildings and trees have their foot at 0,0
    const float high = (planted ? 0 : box.bottom) - box.top, wide = box.right - box.left;
    const float size = std::min(room.width / wide, room.height / high) * (planted ? 1 : .74f);
    pen.ellipse(foot.x, foot.y, wide * size * .46f, room.height * .05f, shadow, .25f);
    const Inks inks{{{"leaf", ink("3F9C94")}, {"paper", ink("F0705A")}, {"sign", ink("FFD766")}}};
    const float x = foot.x - (planted ? 0 : size * (box.left + box.right) / 2);
    pen.group(group, x, foot.y - (planted ? 0 : size * (box.bottom - 8)), size, inks, true);
}

void paintPennants(SceneryPen& pen, float left, float right, float top, float size) {
    static constexpr const char* colors[] = {"EC5A55", "FFD766", "2FB3A2", "FFF7E6", "8A63EE"};
    const int count = int((right - left) / size);
    const auto at = [&](float step) {
        const float along = step / float(count);
        return Point{left + (right - left) * along, top + 4 * along * (1 - along) * size};
    };
    for (int i = 0; i < count; ++i) {
        const Point from = at(float(i) + .08f), to = at(float(i) + .92f), tip = at(float(i) + .5f);
        pen.shape("M" + spot(from.x, from.y) + "L" + spot(to.x, to.y) + "L" + spot(tip.x, tip.y + size * .9f) + "Z",
                  ink(colors[i % 5]));
        pen.path({at(float(i)), at(float(i + 1))}, 2, ink("3A2440"), 1);
    }
}

void paintScene(SceneryPen& pen, const DrawnScene& scene, const Land& land) {
    paintLand(pen, land);
    pen.glow(360, 450, 300, lamplight, .5f);
    // A tall phone shows only 72 to 648 of the width.
    constexpr Point places[] = {{136, 604}, {586, 596}, {48, 660}, {676, 668}};
    for (size_t i = 0; i < std::min(scene.beside.size(), std::size(places)); ++i)
        stand(pen, scene.beside[i], places[i], i < 2 ? Size{150, 160} : Size{100, 110});
    if (!scene.main.empty()) stand(pen, scene.main, {360, 612}, {380, 370});
    for (const PlacedGroup& put : scene.puts)
        pen.group(put.group, put.x, put.y, put.size, {{{"leaf", ink("3F9C94")}, {"far", land.ridges[1]}}}, true);
    if (!scene.hero.empty()) pen.ellipse(sceneHero.x, sceneHero.y, 48, 10, shadow, .3f);
    paintFront(pen, land);
    paintAir(pen, land, {720, 1000}, 46);
    if (scene.dress == "curtain") pen.curtain(760);
    if (scene.dress == "pennants") paintPennants(pen, -20, 740, 186, 40);
    if (scene.dress == "lanterns")
        for (const auto& [x, y] : {Point{40, 290}, {130, 236}, {590, 240}, {680, 300}}) {
            pen.path({{x, 0}, {x, y - 50}}, 2.5f, ink("3A2440"), 1);
            pen.group("paper-lantern", x, y, 1, {{{"paper", ink("F0705A")}}});
        }
}

void paintHeader(SceneryPen& pen, const DrawnScene& scene, const Land& land) {
    pen.bands({{0, land.sky[1]}, {80, land.sky[2]}, {140, land.sky[3]}});
    pen.stars(22, header.width, 70, land.seed);
    if (!land.moon.group.empty())
        pen.group(land.moon.group, 60 + land.moon.x * .4f, 20 + land.moon.y * .14f, land.moon.size * .45f);
    paintHorizon(pen, land, 148, .6f);
    pen.hill({{0, 152}, {200, 142}, {380, 150}, {540, 140}, {700, 150}}, header.height, land.floor[0], land.floor[1], 3,
             mix(land.floor[0], lamplight, .6f));
    pen.glow(540, 110, 150, lamplight, .55f);
    const float places[] = {scene.hero.empty() ? 416.f : 650.f, 650};
    for (size_t i = 0; i < std::min<size_t>(scene.beside.size(), scene.hero.empty() ? 2 : 1); ++i)
        stand(pen, scene.beside[i], {places[i], 174}, {78, 88});
    if (!scene.main.empty()) stand(pen, scene.main, {534, 174}, {180, 172});
    paintAir(pen, land, header, 20);
    if (scene.dress == "pennants") paintPennants(pen, -10, 400, -4, 22);
    if (scene.dress == "lanterns")
        for (const auto& [x, y] : {Point{440, 26}, {664, 34}})
            pen.group("paper-lantern", x, y, .6f, {{{"paper", ink("F0705A")}}});
    for (size_t i = 0; i < std::min<size_t>(land.wings.size(), 2); ++i)
        paintWing(pen, land, i, {i ? header.width : 0, header.height + 16}, .34f);
    pen.glow(40, 100, 420, shade(land.sky[0], -.4f), .85f);  // behind the words
}

// The scene that a path names, or null.
const DrawnScene* sceneOf(std::string_view path) {
    if (path.rfind("scene/", 0) != 0 && path.rfind("header/", 0) != 0) return nullptr;
    static const DrawnScene none;
    const DrawnScene* scene = lookBook().scene(path.substr(path.find('/') + 1));
    if (!scene) report({"no <Scene> in res/look/ for ", path});
    return scene ? scene : &none;
}
bool isHeader(std::string_view path) { return path[0] == 'h'; }
}  // namespace

void paintLand(SceneryPen& pen, const Land& land, float size) {
    const float horizon = land.horizon;
    pen.bands({{0, land.sky[0]}, {horizon * .46f, land.sky[1]}, {horizon * .8f, land.sky[2]}, {horizon, land.sky[3]}});
    pen.stars(40, 720, horizon * .5f, land.seed);
    if (!land.moon.group.empty()) pen.group(land.moon.group, land.moon.x, land.moon.y, land.moon.size);
    paintHorizon(pen, land, horizon, size);
    paintGround(pen, land);
}

void paintFront(SceneryPen& pen, const Land& land) {
    const Color dark = frontOf(land);
    Chance chance(land.seed);
    for (const float nearer : {0.f, 1.f}) {
        std::vector<Point> points;
        for (const float x : {0.f, 190.f, 380.f, 560.f, 720.f})  // lowest in the middle
            points.push_back({x, 1076 + nearer * 56 + .13f * (360 - std::fabs(x - 360)) + chance.between(-14, 14)});
        const Color color = nearer ? shade(dark, -.2f) : mix(dark, land.floor[2], .5f);
        pen.hill(points, 1280, color, shade(color, -.3f), 3, mix(color, edgeOf(land), .8f));
        if (!nearer)
            for (size_t i = 0; i < std::min<size_t>(land.wings.size(), 2); ++i)
                paintWing(pen, land, i, {i ? 720.f : 0, 1280}, 1);
    }
}

Bitmap drawnScene(std::string_view path, float density) {
    const DrawnScene* scene = sceneOf(path);
    if (!scene) return {};
    const Size size = isHeader(path) ? header : Size{720, 1280};
    SceneryPen pen(size.width, size.height, density);
    (isHeader(path) ? paintHeader : paintScene)(pen, *scene, lookBook().land(scene->land));
    return pen.drawing().take();
}

std::vector<Figures::Standing> sceneFigures(std::string_view path) {
    const DrawnScene* scene = sceneOf(path);
    if (!scene || scene->hero.empty()) return {};
    if (isHeader(path)) return {standingHero(scene->hero, {headerHero.x, header.height - headerHero.y}, .54f, false)};
    return {standingHero(scene->hero, {sceneHero.x, 1280 - sceneHero.y}, .74f, true)};
}
