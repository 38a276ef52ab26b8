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
    pen.ellipse(360, 620, 300, 52, lamplight, .22f);
    // A tall phone shows only 72 to 648 of the width.
    constexpr Point places[] = {{136, 604}, {586, 596}, {48, 660}, {676, 668}};
    for (size_t i = 0; i < std::min(scene.beside.size(), std::size(places)); ++i)
        stand(pen, scene.beside[i], places[i], i < 2 ? Size{150, 160} : Size{100, 110});
    if (!scene.main.empty()) stand(pen, scene.main, {360, 612}, {380, 370});
    for (const DrawnScene::Put& put : scene.puts)
        pen.group(put.group, put.x, put.y, put.size, {{{"leaf", ink("3F9C94")}, {"far", land.ridges[1]}}}, true);
    if (!scene.hero.empty()) pen.ellipse(sceneHero.x, sceneHero.y, 48, 10, shadow, .3f);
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
    pen.stars(22, header.width, 70, 12);
    if (land.moon) pen.group("moon", 300, 46, .4f);
    pen.group("cloud", 650, 52, .5f, {{}, 0, .5f});
    pen.ridge({{0, 112}, {130, 78}, {280, 110}, {430, 74}, {570, 104}, {700, 80}}, 170, land.ridges[0],
              mix(land.ridges[0], land.sky[3], .35f));
    for (int i = 0; i < 21 && !land.prop.empty(); ++i)
        pen.group(land.prop, float(i * 35), float(146 + i % 3 * 3), .3f + .06f * float(i % 4),
                  {{{"far", land.ridges[1]}}});
    pen.hill({{0, 152}, {200, 142}, {380, 150}, {540, 140}, {700, 150}}, header.height, land.floor[0], land.floor[1],
             3);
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

void paintLand(SceneryPen& pen, const Land& land) {
    const Color far = land.ridges[0], near = land.ridges[2], middle = land.floor[1];
    pen.bands({{0, land.sky[0]}, {256, land.sky[1]}, {435, land.sky[2]}, {538, land.sky[3]}});
    pen.stars(40, 720, 300, 12);
    if (land.moon) pen.group("moon", 540, 262, .92f);
    pen.group("cloud", 140, 300, 1, {{}, 0, .5f});
    pen.group("cloud", 400, 240, .6f, {{}, 0, .4f});
    pen.ridge({{0, 440}, {140, 360}, {300, 430}, {460, 350}, {600, 420}, {720, 370}}, 600, far,
              mix(far, land.sky[3], .35f));
    for (int i = 0; i < 13 && !land.prop.empty(); ++i)
        pen.group(land.prop, float(i * 62 - 10), float(502 + i % 3 * 8), .62f + .12f * float(i % 4),
                  {{{"far", land.ridges[1]}}});
    pen.hill({{0, 500}, {180, 486}, {380, 504}, {560, 484}, {720, 500}}, 620, near, mix(near, middle, .3f), 4);
    pen.hill({{0, 556}, {200, 540}, {360, 548}, {520, 540}, {720, 556}}, 794, land.floor[0], middle, 5);
    pen.box({0, 790, 720, 490}, middle, land.floor[2]);
    if (!land.grass) return;
    for (const auto& [x, y, size] : std::initializer_list<std::tuple<float, float, float>>{
             {40, 700, 1}, {690, 706, 1}, {30, 960, 1.2f}, {664, 980, 1.3f}, {264, 1004, 1}, {220, 984, .9f}})
        pen.group("tuft", x, y, size, {{{"leaf", shade(middle, -.3f)}}});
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
