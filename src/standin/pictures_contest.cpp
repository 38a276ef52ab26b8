// The field of the weekly contest: which land is whose, and who waits on the roads.
#include <algorithm>
#include <cmath>
#include <cstdio>

#include "standin/picture_family.h"

// Above `front` is the rivals' land, below it the own. It runs through the three duels.
class FrontLine {
public:
    explicit FrontLine(const std::string& name) {  // "contest_front_588_676_768": how deep it lies on each road
        float* y = &_points[1].y;
        std::sscanf(name.c_str(), "contest_front_%f_%f_%f", y, &_points[2].y, &_points[3].y);
        _points[0].y = _points[1].y - 12;
        _points[4].y = _points[3].y + 12;
    }

    float at(float x) const {
        size_t next = 1;
        while (next < 4 && x > _points[next].x) next++;
        const Point &from = _points[next - 1], &to = _points[next];
        const float part = std::clamp((x - from.x) / (to.x - from.x), 0.f, 1.f);
        return from.y + (to.y - from.y) * part * part * (3 - 2 * part) - 12;
    }

private:
    Point _points[5] = {{-40, 0}, {140, 676}, {360, 676}, {580, 676}, {760, 0}};
};

PICTURES(contestFront, "contest_front*") {
    constexpr float LEFT = -140, TOP = 345, WIDTH = 1000, HEIGHT = 640, SOFT = 14;
    const FrontLine front(wanted.name);
    const Transform place = scaled(density, density) * moved(-LEFT, -TOP);
    Drawing drawing(int(std::lround(WIDTH * density)), int(std::lround(HEIGHT * density)));
    drawing.draw("contest/ours", place);
    drawing.then([front, density](Bitmap& all) {  // nothing of it is seen beyond the front
        for (int x = 0; x < all.width; x++) {
            const float edge = (front.at(float(x) / density + LEFT) - TOP) * density, soft = SOFT * density;
            for (int y = 0; y < std::min(all.height, int(edge + soft)); y++) {
                const float seen = std::clamp((float(y) - edge) / soft + .5f, 0.f, 1.f);
                uint8_t* pixel = &all.rgba[(size_t(y) * size_t(all.width) + size_t(x)) * 4];
                for (int channel = 0; channel < 4; channel++) pixel[channel] = uint8_t(float(pixel[channel]) * seen);
            }
        }
    });
    for (float x = LEFT; x < LEFT + WIDTH; x += 12) {
        const Point at{x, front.at(x)};
        drawing.glow(at, 24, place, {0xFF, 0xB0, 0x60}, .16f);
        drawing.draw("contest/spark", place * moved(at.x, at.y));
    }
    for (const auto& [x, size] : {Point{44, .7f}, {232, .8f}, {282, .6f}, {452, .8f}, {500, .62f}, {676, .8f}})
        drawing.draw("contest/fire", place * moved(x, front.at(x) + 4) * scaled(size / .7f, size / .7f));
    return drawing;
}

// One paper soldier for each team that still waits, in rows of four. The own look up the road, the rivals down.
static Drawing soldiers(int64_t count, const std::string& kind, bool own, float density) {
    constexpr float WIDTH = 80, HEIGHT = 100, ROW = 17, APART = 14;
    constexpr int64_t IN_ROW = 4, MOST = 16;
    count = std::min(count, MOST);
    PictureSheet sheet(WIDTH, HEIGHT, density);
    for (int64_t n = 0; n < count; n++) {
        const int64_t number = own ? n : count - 1 - n;  // who stands in front is painted last
        const int64_t row = number / IN_ROW, in = std::min(IN_ROW, count - row * IN_ROW);
        const float x = WIDTH / 2 + (float(number % IN_ROW) - float(in - 1) / 2) * APART;
        const float y = own ? 29 + float(row) * ROW : HEIGHT - 4 - float(row) * ROW;
        sheet.group("contest/soldier-" + kind + (number % 5 == 1 ? "-flag" : ""), x, y, 1);
    }
    return sheet.take();
}

PICTURES(contestOurs, "contest_ours") { return soldiers(wanted.number, "ours", true, density); }
PICTURES(contestTheirs, "contest_theirs") { return soldiers(wanted.number, "theirs", false, density); }
