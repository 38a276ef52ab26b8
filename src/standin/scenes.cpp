#include "standin/scenes.h"

#include <algorithm>
#include <cmath>

#include "platform/paint/places.h"
#include "platform/widgets/stage.h"
#include "standin/pictures_figures.h"

namespace {
constexpr Color LAMPLIGHT{0xFF, 0xF0, 0xC0}, SHADOW{0x1A, 0x10, 0x30};
constexpr Size HEADER{700, 190};

Size headerSize() { return {onTablet() ? 940 : HEADER.width, HEADER.height}; }

bool namesHeader(std::string_view path) { return path[0] == 'h'; }

struct Place {
    Point foot;  // from the top
    float size;
    bool mirrored;
};

// Beside a landmark there is room for one, else they stand in its place.
std::vector<Place> heroPlaces(const DrawnScene& scene, bool inHeader) {
    if (scene.heroes.empty()) return {};
    if (!scene.main.empty()) return {inHeader ? Place{{410, 178}, .54f, false} : Place{{590, 650}, .74f, true}};
    std::vector<Place> places;
    const size_t count = scene.heroes.size();
    for (size_t i = 0; i < count; ++i) {
        const float aside = float(i) - float(count - 1) / 2;
        const bool mirrored = 2 * i > count - 1;
        places.push_back(inHeader ? Place{{520 + aside * 92, 178}, .6f, mirrored}
                                  : Place{{360 + aside * 170, 690}, 1.1f, mirrored});
    }
    return places;
}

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

Inks inksOf(const Land& land, Color cloud) {
    return {{{"far", land.ridges[0]},
             {"mid", land.ridges[1]},
             {"near", land.ridges[2]},
             {"light", LAMPLIGHT},
             {"cloud", cloud}}};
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
                       {{{"front", frontOf(land)}, {"edge", mix(frontOf(land), land.sky[2], .5f)}}});
}

// What stands on the horizon, as often as it takes, in turn with its mirror image.
void paintHorizon(SceneryPen& pen, const Land& land, float y, float size, float width = 720,
                  Color cloud = {0xFF, 0xF0, 0xEA}) {
    if (land.back.empty()) return;
    float mirror = 1;
    for (float left = 0; left < width; left += 720 * size, mirror = -mirror)
        pen.drawing().draw(land.back, pen.place(mirror > 0 ? left : left + 720 * size, y, mirror * size, size),
                           inksOf(land, cloud));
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
                 mix(colors[i], LAMPLIGHT, .6f));
    }
    if (!land.ground.empty())
        pen.group(land.ground, 0, land.horizon, 1,
                  {{{"way", mix(land.floor[0], LAMPLIGHT, .55f)}, {"deep", shade(land.floor[1], -.35f)}}});
    if (!land.grass) return;
    for (int i = 0; i < 9; ++i)
        pen.group("tuft", chance.between(10, 710), land.horizon + 90 + float(i) * 50, .7f + .07f * float(i),
                  {{{"leaf", shade(colors[size_t(i / 3 + 1)], -.28f)}}});
}

// A group as large as `room` allows, with its foot at x, y.
void stand(SceneryPen& pen, const std::string& group, Point foot, Size room) {
    const bool lit = group.find('/') != group.npos;  // a place's, which has its own light and rim
    const ShapeBox box = lit ? bodyBox(group) : shapeBox(group);
    const bool planted = box.bottom < -box.top / 3;  // buildings and trees have their foot at 0,0
    const float high = (planted ? 0 : box.bottom) - box.top, wide = box.right - box.left;
    const float size = std::min(room.width / wide, room.height / high) * (planted ? 1 : .74f);
    pen.ellipse(foot.x, foot.y, wide * size * .46f, room.height * .05f, SHADOW, .25f);
    const Inks inks{{{"leaf", ink("3F9C94")}, {"paper", ink("F0705A")}, {"sign", ink("FFD766")}}};
    const float x = foot.x - (planted ? 0 : size * (box.left + box.right) / 2);
    pen.group(group, x, foot.y - (planted ? 0 : size * (box.bottom - 8)), size, inks, !lit && group != "tree");
}

// A banner on its pole, blown towards the middle or away from it.
void paintBanner(SceneryPen& pen, Point foot, float high, float blown, Color color) {
    const float top = foot.y - high, long_ = high * .5f * blown, deep = high * .2f;
    pen.path({{foot.x, foot.y}, {foot.x, top - 6}}, high * .028f, ink("6A4232"), 1);
    const auto at = [&](float along, float down) { return spot(foot.x + along * long_, top + down * deep); };
    const std::string cloth = "M" + at(0, 0) + "C" + at(.35f, -.3f) + " " + at(.6f, .5f) + " " + at(1, .1f) + "L" +
                              at(.8f, .62f) + "L" + at(1, 1.12f) + "C" + at(.6f, 1.5f) + " " + at(.35f, .7f) + " " +
                              at(0, 1) + "Z";
    pen.drawing().line(cloth, pen.place(0, 0, 1, 1), high * .03f, ink("FFF7E6"));
    pen.shape(cloth, color);
    pen.ellipse(foot.x, top - 8, high * .022f, high * .022f, ink("FFD766"));
}

void paintBanners(SceneryPen& pen, const Land& land, float left, float right, float foot, float high) {
    static constexpr const char* COLORS[][2] = {{"EC5A55", "FFD766"}, {"2FB3A2", "FFF0D0"}, {"8A63EE", "FFD766"}};
    const auto& [large, small] = COLORS[land.seed % 3];
    for (const auto& [x, blown] : {Point{left, 1}, Point{right, -1}}) {
        paintBanner(pen, {x + blown * high * .3f, foot - high * .05f}, high * .72f, blown, ink(small));
        paintBanner(pen, {x, foot}, high, blown, ink(large));
    }
}

// Paper lanterns that rise into the sky. At its right edge hubs have their buttons.
void paintLantern(SceneryPen& pen, float x, float y, float size) {
    pen.glow(x, y, 62 * size, ink("FFC56A"), .6f);
    pen.drawing().draw("paper-lantern", pen.place(x, y, size, size), {{{"paper", ink("F0705A")}}}, 2);
}

void paintScene(SceneryPen& pen, const DrawnScene& scene, const Land& land) {
    paintLand(pen, land);
    pen.glow(360, 450, 300, LAMPLIGHT, .5f);
    // A tall phone shows only 72 to 648 of the width.
    constexpr Point PLACES[] = {{136, 604}, {586, 596}, {48, 660}, {676, 668}};
    if (scene.dress == "pennants") paintBanners(pen, land, 92, 628, 590, 300);
    if (!scene.main.empty()) stand(pen, scene.main, {360, 612}, {380, 370});
    for (const StandingGroup& put : scene.puts)
        pen.group(put.group, put.x, put.y, put.size, {{{"leaf", ink("3F9C94")}, {"far", land.ridges[1]}}}, true);
    for (const Place& place : heroPlaces(scene, false))
        pen.ellipse(place.foot.x, place.foot.y, 65 * place.size, 13 * place.size, SHADOW, .3f);
    paintFront(pen, land);
    for (size_t i = 0; i < std::min(scene.beside.size(), std::size(PLACES)); ++i)
        stand(pen, scene.beside[i], PLACES[i], i < 2 ? Size{150, 160} : Size{100, 110});
    paintAir(pen, land, {720, 1000}, 46);
    if (scene.dress == "curtain") pen.curtain(760);
    if (scene.dress != "lanterns") return;
    for (const auto& [x, y, size] : std::initializer_list<std::tuple<float, float, float>>{
             {70, 430, .8f}, {548, 318, .64f}, {128, 306, .5f}, {612, 482, .52f}, {226, 238, .4f}, {492, 226, .36f}})
        paintLantern(pen, x, y, size);
}

// What stands in it keeps its distance to the right and to the foot.
void paintHeader(SceneryPen& pen, const DrawnScene& scene, const Land& land, Size all) {
    const float aside = all.width - HEADER.width;
    pen.bands({{0, land.sky[1]}, {80, land.sky[2]}, {140, land.sky[3]}});
    pen.stars(22, all.width, 70, land.seed);
    if (!land.moon.group.empty())
        pen.group(land.moon.group, 60 + land.moon.x * .4f, 20 + land.moon.y * .14f, land.moon.size * .45f);
    paintHorizon(pen, land, 148, .6f, all.width, land.sky[1]);  // clouds would be cut by its upper edge
    std::vector<Point> ground{{0, 152}, {200, 142}, {380, 150}, {540, 140}, {700, 150}};
    for (Point& at : ground) at.x *= all.width / HEADER.width;
    pen.hill(ground, all.height, land.floor[0], land.floor[1], 3, mix(land.floor[0], LAMPLIGHT, .6f));
    pen.glow(506 + aside, 110, 150, LAMPLIGHT, .5f);
    if (scene.dress == "pennants") paintBanners(pen, land, 392 + aside, 632 + aside, 168, 128);
    // A narrow header shows only 70 to 630 of the width. Where a hero stands nothing else has room beside the landmark.
    const bool alone = scene.heroes.empty();
    constexpr float PLACES[] = {406, 604};
    for (size_t i = 0; alone && i < std::min(scene.beside.size(), std::size(PLACES)); ++i)
        stand(pen, scene.beside[i], {PLACES[i] + aside, 172}, {70, 84});
    if (!scene.main.empty()) stand(pen, scene.main, {(alone ? 506 : 540) + aside, 176}, {170, 164});
    paintAir(pen, land, all, 20);
    if (scene.dress == "lanterns")
        for (const auto& [x, y, size] :
             std::initializer_list<std::tuple<float, float, float>>{{404, 50, .42f}, {604, 40, .5f}, {360, 32, .3f}})
            paintLantern(pen, x + aside, y, size);
    for (size_t i = 0; i < std::min<size_t>(land.wings.size(), 2); ++i)
        paintWing(pen, land, i, {i ? all.width + 14 : -14, all.height + 14}, .31f);
    pen.glow(40, 100, .6f * all.width, shade(land.sky[0], -.4f), .75f);  // behind the words
}

// The scene that a path names, or null.
const DrawnScene* sceneOf(std::string_view path) {
    if (!namesScene(path)) return nullptr;
    static const DrawnScene none;
    const DrawnScene* scene = lookBook().scene(path.substr(path.find('/') + 1));
    if (!scene) report({"no <Scene> in res/look/ for ", path});
    return scene ? scene : &none;
}
}  // namespace

bool onTablet() { return Stage::current() && Stage::current()->size().width > 800; }

void paintLand(SceneryPen& pen, const Land& land) {
    const float horizon = land.horizon;
    pen.bands({{0, land.sky[0]}, {horizon * .46f, land.sky[1]}, {horizon * .8f, land.sky[2]}, {horizon, land.sky[3]}});
    pen.stars(40, 720, horizon * .5f, land.seed);
    if (!land.moon.group.empty()) pen.group(land.moon.group, land.moon.x, land.moon.y, land.moon.size);
    paintHorizon(pen, land, horizon, 1);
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
                paintWing(pen, land, i, {i ? 700.f : 20, 1280}, 1.12f);
    }
}

Drawing drawnScene(std::string_view path, float density) {
    const DrawnScene* scene = sceneOf(path);
    if (!scene) return {};
    const Size size = namesHeader(path) ? headerSize() : Size{720, 1280};
    SceneryPen pen(size.width, size.height, density);
    const Land& land = lookBook().land(scene->land);
    if (namesHeader(path))
        paintHeader(pen, *scene, land, size);
    else
        paintScene(pen, *scene, land);
    return pen.drawing().take();
}

std::vector<Figures::Standing> sceneFigures(std::string_view path) {
    const DrawnScene* scene = sceneOf(path);
    if (!scene) return {};
    std::vector<Figures::Standing> all;
    const bool inHeader = namesHeader(path);
    const float high = inHeader ? HEADER.height : 1280, aside = inHeader ? headerSize().width - HEADER.width : 0;
    for (const auto& [foot, size, mirrored] : heroPlaces(*scene, inHeader))
        all.push_back(standingHero(scene->heroes[all.size()], {foot.x + aside, high - foot.y}, size, mirrored));
    return all;
}

// Windows are as narrow on a tablet as on a phone, and show the same part of their headers. Where a header is higher
// than usual, it loses more of its calm left side.
float sceneMiddle(std::string_view path) {
    constexpr float MIDDLE = .6f;
    return sceneOf(path) && namesHeader(path) ? 1 - HEADER.width * (1 - MIDDLE) / headerSize().width : .5f;
}

// A strip of a whole scene shows what stands on the horizon, in place of the bare ground in the middle.
float sceneAbove(std::string_view path) {
    constexpr float STANDS = 130;
    const DrawnScene* scene = sceneOf(path);
    return scene && !namesHeader(path) ? (lookBook().land(scene->land).horizon - STANDS) / 1280 : .5f;
}
