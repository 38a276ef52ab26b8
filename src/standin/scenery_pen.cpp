#include "standin/scenery_pen.h"

#include <charconv>
#include <cmath>

#include "standin/scenes.h"

// A scene has thousands of points. With `snprintf`, writing them would take longer than all the rest.
std::string spot(float x, float y) {
    char text[64], *end = text;
    for (const float value : {x, y}) {
        const auto tenths = std::llrint(std::fabs(double(value)) * 10);
        if (end > text) *end++ = ' ';
        if (std::signbit(value)) *end++ = '-';
        end = std::to_chars(end, text + sizeof text, tenths / 10).ptr;
        *end++ = '.';
        *end++ = char('0' + tenths % 10);
    }
    return {text, end};
}

static std::string curveTo(Point from, Point to) {
    const float middle = (from.x + to.x) / 2;
    return "C" + spot(middle, from.y) + " " + spot(middle, to.y) + " " + spot(to.x, to.y);
}

static std::string curve(const std::vector<Point>& points) {
    std::string path = "M" + spot(points[0].x, points[0].y);
    for (size_t i = 1; i < points.size(); ++i) path += curveTo(points[i - 1], points[i]);
    return path;
}

static std::string ellipsePath(float x, float y, float wide, float high) {
    const float a = wide * .5523f, b = high * .5523f;
    return "M" + spot(x - wide, y) + "C" + spot(x - wide, y + b) + " " + spot(x - a, y + high) + " " +
           spot(x, y + high) + "C" + spot(x + a, y + high) + " " + spot(x + wide, y + b) + " " + spot(x + wide, y) +
           "C" + spot(x + wide, y - b) + " " + spot(x + a, y - high) + " " + spot(x, y - high) + "C" +
           spot(x - a, y - high) + " " + spot(x - wide, y - b) + " " + spot(x - wide, y) + "Z";
}

static std::string boxPath(float x, float y, float width, float height) {
    return "M" + spot(x, y) + "L" + spot(x + width, y) + "L" + spot(x + width, y + height) + "L" + spot(x, y + height) +
           "Z";
}

static constexpr Color NIGHT{0x15, 0x0F, 0x26};

SceneryPen::SceneryPen(float width, float height, float density, float top)
    : _drawing(int(std::lround(width * density)), int(std::lround(height * density))),
      _place(scaled(density, density) * moved(0, -top)) {}

Transform SceneryPen::place(float x, float y, float wide, float high) const {
    return _place * moved(x, y) * scaled(wide, high);
}

void SceneryPen::bands(const std::vector<Stop>& stops) {
    box({0, stops.back().y, 5000, 1300}, stops.back().color, stops.back().color);
    for (size_t i = 0; i + 1 < stops.size(); ++i)
        // A little longer than it is: where two bands meet, nothing may shine through.
        box({0, stops[i].y, 5000, stops[i + 1].y - stops[i].y + 4}, stops[i].color, stops[i + 1].color);
}

void SceneryPen::box(const Rect& box, Color top, Color bottom) {
    _drawing.fill(boxPath(box.x, box.y, box.width, box.height), _place, top, bottom);
}

void SceneryPen::shape(const std::string& path, Color color, float opacity) {
    _drawing.fill(path, _place, color, color, opacity);
}

void SceneryPen::ellipse(float x, float y, float wide, float high, Color top, float opacity, Color bottom) {
    _drawing.fill(ellipsePath(x, y, wide, high), _place, top, bottom, opacity);
}

void SceneryPen::glow(float x, float y, float radius, Color color, float opacity) {
    _drawing.glow({x, y}, radius, _place, color, opacity);
}

void SceneryPen::group(const std::string& name, float x, float y, float size, const Inks& inks, bool rim) {
    const Transform at = place(x, y, size, size);
    if (rim) _drawing.rim(name, at, {2.5f / std::fabs(size), ink("FFEBD8")});  // only figures have a thick white one
    _drawing.draw(name, at, inks);
}

void SceneryPen::ridge(const std::vector<Point>& points, float foot, Color top, Color bottom) {
    _drawing.fill(curve(points) + "L" + spot(points.back().x, foot) + "L" + spot(points[0].x, foot) + "Z", _place, top,
                  bottom);
}

void SceneryPen::rim(const std::vector<Point>& points, float width, Color color) {
    std::vector<Point> edge{points[0]}, back(points.rbegin(), points.rend());
    constexpr int STEPS = 12;
    for (size_t i = 1; i < points.size(); ++i)
        for (int step = 1; step <= STEPS; ++step) {  // as curveTo runs
            const Point from = points[i - 1], to = points[i];
            const float t = float(step) / STEPS, rest = 1 - t;
            edge.push_back({from.x + (to.x - from.x) * t * (1.5f * rest + t * t),
                            from.y + (to.y - from.y) * t * t * (3 - 2 * t) - width / 2});
        }
    _drawing.shadow(edge, 26, _place, NIGHT, .3f);
    for (Point& point : back) point.y -= width / 2;
    _drawing.fill(curve(points) + "L" + curve(back).substr(1) + "Z", _place, color, color);
}

void SceneryPen::path(const std::vector<Point>& points, float width, Color color, float opacity) {
    _drawing.line(curve(points), _place, width, color, opacity);
}

void SceneryPen::stars(int count, float width, float height, uint32_t seed) {
    Chance chance(seed);
    for (int i = 0; i < count; ++i) {
        const float x = chance.between(0, width), y = chance.between(0, height), radius = chance.between(1.2f, 2.8f);
        ellipse(x, y, radius, radius, {0xFF, 0xF3, 0xD0}, chance.between(.3f, .75f));
    }
}

void SceneryPen::skyline(float x, float y, float size, int houses, uint32_t seed, Color color) {
    Chance chance(seed);
    std::string town, windows;
    float at = 0;
    const auto p = [&](float px, float py) { return spot(x + px * size, y + py * size); };
    for (int i = 0; i < houses; ++i) {
        const float wide = std::floor(chance.between(34, 68)), high = std::floor(chance.between(50, 140));
        const float end = at + wide;
        town += "M" + p(at, 40) + "L" + p(at, -high) + "L" + p(end, -high) + "L" + p(end, 40) + "Z";
        switch (chance.next() >> 5 & 3) {
            case 0:  // a pointed roof
                town +=
                    "M" + p(at - 8, 2 - high) + "L" + p(at + wide / 2, -high - 34) + "L" + p(end + 8, 2 - high) + "Z";
                break;
            case 1:  // a dome
                town += "M" + p(at, 1 - high) + "C" + p(at, -high - wide * .66f) + " " + p(end, -high - wide * .66f) +
                        " " + p(end, 1 - high) + "Z" + "M" + p(at + wide / 2 - 1.5f, -high) + "L" +
                        p(at + wide / 2 - 1.5f, -high - wide * .8f) + "L" +
                        p(at + wide / 2 + 1.5f, -high - wide * .8f) + "L" + p(at + wide / 2 + 1.5f, -high) + "Z";
                break;
            default:  // upturned eaves
                town += "M" + p(at - 12, 4 - high) + "C" + p(at, -high - 2) + " " + p(at + 4, -high - 14) + " " +
                        p(at + 6, -high - 24) + "L" + p(end - 6, -high - 24) + "C" + p(end - 4, -high - 14) + " " +
                        p(end, -high - 2) + " " + p(end + 12, 4 - high) + "Z";
        }
        for (float column = 0; column < 2; ++column)
            for (float down = 14; down < high - 12; down += 24) {
                if ((chance.next() >> 9 & 3) == 0) continue;
                const float left = at + wide * (.24f + .32f * column), top = down - high;
                windows += "M" + p(left, top) + "L" + p(left + 6, top) + "L" + p(left + 6, top + 9) + "L" +
                           p(left, top + 9) + "Z";
            }
        at = end + 2;
        if (town.size() > 4000 || i + 1 == houses) {
            shape(town, color);
            shape(windows, {0xFF, 0xD9, 0x8A}, .85f);
            town.clear();
            windows.clear();
        }
    }
}

void SceneryPen::curtain(float foot, float head) {
    const float top = head + (onTablet() ? 156 : 0);  // there only 160 to 1120 of the height are seen
    const Transform rail = _place * moved(0, top);
    drape(rail, foot - top);
    drape(rail * moved(720, 0) * scaled(-1, 1), foot - top);
    if (top > 0) box({0, 0, 720, top}, ink("6A1533"), ink("9C2F42"));  // a window may show a little more
    valance(rail, 70);
}

// A side curtain, tied back at two fifths of its height.
void SceneryPen::drape(const Transform& at, float h) {
    const float t = h * .4f;
    const auto p = [](float x, float y) { return spot(x, y); };
    const std::string shape = "M0 0L126 0C122 " + p(t * .42f, 0).substr(0, p(t * .42f, 0).find(' ')) + " " +
                              p(100, t * .72f) + " " + p(46, t) + "C" + p(70, t * 1.3f) + " " + p(78, h * .8f) + " " +
                              p(70, h - 8) + "C" + p(58, h + 3) + " " + p(46, h + 1) + " " + p(35, h - 6) + "C" +
                              p(24, h + 3) + " " + p(12, h + 3) + " " + p(0, h - 4) + "Z";
    for (const float soft : {26.f, 18.f, 10.f}) _drawing.line(shape, at * moved(5, 5), soft, NIGHT, .1f);
    _drawing.fill(shape, at, ink("C93F48"), ink("B8343F"));
    // Folds run from the rail through the tie to the floor: dark valleys, light ridges.
    const auto fold = [&](float x, float width, Color color, float opacity) {
        const std::string above = "M" + p(x, 0) + "C" + p(x - 2, t * .4f) + " " + p(x * .75f, t * .7f) + " " +
                                  p(x * .36f, t),
                          below = "M" + p(x * .36f, t) + "C" + p(x * .6f, t * 1.4f) + " " + p(x * .62f, h * .8f) + " " +
                                  p(x * .55f, h - 10);
        for (const std::string& line : {above, below})
            for (const float part : {1.f, .66f, .33f}) _drawing.line(line, at, width * part, color, opacity);
    };
    const Color dark = ink("6A1533"), pale = ink("FF8A6C");
    for (const float x : {4.f, 50.f, 88.f, 122.f}) fold(x, 17, dark, .2f);
    for (const float x : {28.f, 70.f, 106.f}) fold(x, 13, pale, .24f);
    _drawing.line(shape, at, 3, ink("571330"));
    const std::string cord = "M" + p(-4, t - 4) + "C" + p(15, t + 15) + " " + p(34, t + 15) + " " + p(54, t - 2);
    _drawing.line(cord, at, 17, ink("7A3E0C"));
    _drawing.line(cord, at, 11, ink("FFD05A"));
    const std::string tassel = "M" + p(52, t + 4) + "L" + p(45, t + 40) + "L" + p(59, t + 40) + "Z";
    _drawing.fill(tassel, at, ink("FFD05A"), ink("F0A038"));
    _drawing.line(tassel, at, 2.5f, ink("7A3E0C"));
    _drawing.fill(ellipsePath(53, t + 2, 8.5f, 8.5f), at, ink("FFE9A0"), ink("FFE9A0"));
    _drawing.line(ellipsePath(53, t + 2, 8.5f, 8.5f), at, 2.5f, ink("7A3E0C"));
}

void SceneryPen::valance(const Transform& at, float height) {
    constexpr int SCALLOPS = 8;
    constexpr float WIDE = 720.f / SCALLOPS;
    const float side = height * .62f, deep = height * 1.21f;
    for (int i = 0; i < SCALLOPS; ++i) {
        const float left = WIDE * float(i), right = left + WIDE;
        const std::string edge =
            "C" + spot(left + WIDE / 3, deep) + " " + spot(right - WIDE / 3, deep) + " " + spot(right, side);
        const std::string hem = "M" + spot(left, side) + edge;
        const auto upright = [&](float x, float width, Color color, float opacity) {
            for (const float part : {1.f, .7f, .4f})
                _drawing.line("M" + spot(x, 0) + "L" + spot(x, side + 4), at, width * part, color, opacity);
        };
        for (const float soft : {22.f, 14.f}) _drawing.line(hem, at * moved(0, 5), soft, NIGHT, .12f);
        _drawing.fill("M" + spot(left, 0) + "L" + spot(left, side) + edge + "L" + spot(right, 0) + "Z", at,
                      ink("D9484A"), ink("E2564F"));
        upright(left + 5, 16, ink("6A1533"), .22f);
        upright(right - 5, 16, ink("6A1533"), .22f);
        upright(left + WIDE / 2, 26, ink("FF9478"), .2f);
        _drawing.line(hem, at, 10, ink("7A3E0C"));
        _drawing.line(hem, at, 6, ink("FFD766"));
        _drawing.line("M" + spot(left, side) + "L" + spot(left, side + 14), at, 6, ink("FFD766"));
    }
    _drawing.fill("M0 0L720 0L720 22L0 22Z", at, NIGHT, ink("B8343F"), .35f);
}
