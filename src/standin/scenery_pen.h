#pragma once
#include <string>
#include <vector>

#include "platform/paint/color.h"
#include "platform/paint/shapes.h"
#include "standin/scenery.h"

inline Color ink(const char* digits) { return *hexColor(digits); }
std::string spot(float x, float y);  // "x y", for paths

// Paints scenery in design units, y downwards: stacked silhouettes of paper, pale at the edge.
class SceneryPen {
public:
    SceneryPen(float width, float height, float density, float top = 0);

    Drawing& drawing() { return _drawing; }
    Transform place(float x, float y, float wide, float high) const;

    struct Stop {
        float y;
        Color color;
    };

    void bands(const std::vector<Stop>&);  // from one colour to the next, the last one to the foot
    void box(const Rect&, Color top, Color bottom);
    void shape(const std::string& path, Color, float opacity = 1);
    void ellipse(float x, float y, float wide, float high, Color top, float opacity, Color bottom);

    void ellipse(float x, float y, float wide, float high, Color color, float opacity = 1) {
        ellipse(x, y, wide, high, color, opacity, color);
    }

    void glow(float x, float y, float radius, Color, float opacity);
    void group(const std::string&, float x, float y, float size, const Inks& = {}, bool rim = false);

    // `ridge` fills the area below a curve through the points, down to `foot`. `rim` draws the paper's pale edge along
    // the curve, and its shadow. `hill` draws both, the rim first.
    void ridge(const std::vector<Point>&, float foot, Color top, Color bottom);
    void rim(const std::vector<Point>&, float width, Color color = {0xFF, 0xF7, 0xE6});

    void hill(const std::vector<Point>& points, float foot, Color top, Color bottom, float edge,
              Color light = {0xFF, 0xF7, 0xE6}) {
        rim(points, edge, light);
        ridge(points, foot, top, bottom);
    }

    void path(const std::vector<Point>&, float width, Color, float opacity);
    void stars(int count, float width, float height, uint32_t seed);
    void skyline(float x, float y, float size, int houses, uint32_t seed, Color);
    void curtain(float foot, float head = 0);  // of the theatre: to both sides and along the top

private:
    Drawing _drawing;
    const Transform _place;
    void drape(const Transform&, float height);
    void valance(const Transform&, float height);
};

class Chance {  // the same picture every time
public:
    explicit Chance(uint32_t seed) : _value(seed) {}
    uint32_t next() { return _value = (_value * 1103515245 + 12345) & 0x7FFFFFFF; }
    float between(float least, float most) { return least + (most - least) * float(next() >> 8 & 0xFFFF) / 65536; }

private:
    uint32_t _value;
};
