#include "platform/paint/shapes.h"

#include <ft2build.h>
#include FT_OUTLINE_H

#include <algorithm>
#include <array>
#include <climits>
#include <cmath>
#include <cstring>
#include <optional>
#include <stdexcept>
#include <utility>

#include "platform/paint/color.h"
#include "platform/paint/pixels.h"
#include "platform/paint/places.h"
#include "platform/paint/shape_xml.h"
#include "platform/paint/stroke.h"

static constexpr float BOLD_LINE = 4;  // a line without filling that is at least this wide gets a rim

// One for each thread, since the library can't be used by two at the same time.
static FT_Library library() {
    struct Own {
        FT_Library made = nullptr;
        Own() { FT_Init_FreeType(&made); }
        ~Own() { FT_Done_FreeType(made); }
    };

    static thread_local const Own own;
    return own.made;
}

static Color colorOf(const Shape& shape, const Inks& inks, float by) {
    Color color = shape.color;
    for (const auto& [slot, ink] : inks.slots)
        if (slot == shape.name) color = ink;
    by += inks.shade;
    return by == 0 ? color : shade(color, by);
}

// Draws shapes into the pixels of a drawing.
class Pen {
public:
    Pen(const Strip& to, const Transform& place)
        : _to(to), _place(place), _scale(std::sqrt(std::fabs(place.a * place.d - place.b * place.c))) {}

    // True if the shape is visible in the strip. `around` is a margin in pixels.
    template <class Points>
    bool touches(const Points& points, float around) const {
        float left = 1e9f, right = -1e9f, top = 1e9f, bottom = -1e9f;
        for (const Point& point : points) {
            const Point at = placed(point);
            left = std::min(left, at.x);
            right = std::max(right, at.x);
            top = std::min(top, at.y);
            bottom = std::max(bottom, at.y);
        }
        return bottom + around > float(_to.from) - 1 && top - around < float(_to.until) + 1 && right + around > -1 &&
               left - around < float(_to.of.width) + 1;
    }

    bool touches(const ShapeBox& box) const {
        return touches(std::array{Point{box.left, box.top}, Point{box.right, box.top}, Point{box.left, box.bottom},
                                  Point{box.right, box.bottom}},
                       1);
    }

    void fill(const Shape& shape, Color top, std::optional<Color> through, Color bottom, float opacity) {
        if (!touches(shape.points, 0)) return;
        Outline outline(*this, shape);
        _round = shape.round;
        _fade = shape.fade;
        _through = through;
        fill(outline.shape, top, bottom, opacity);
    }

    void line(const Shape& shape, float width, Color color, float opacity) {
        if (!touches(shape.points, width * _scale / 2)) return;
        _round = _fade = false;
        _through.reset();
        Stroke stroke(width * _scale, float(_to.from) - 1, float(_to.until) + 1);
        size_t i = 0;
        for (const short end : shape.ends) {
            for (; i <= size_t(end); ++i) {
                if (shape.tags[i] == FT_CURVE_TAG_ON) {
                    stroke.to(placed(shape.points[i]));
                } else if (i + 2 <= size_t(end)) {
                    stroke.to(placed(shape.points[i]), placed(shape.points[i + 1]), placed(shape.points[i + 2]));
                    i += 2;
                }
            }
            stroke.end(!shape.open);
        }
        if (FT_Outline* const drawn = stroke.outline(_to.of.height)) fill(*drawn, color, color, opacity);
    }

    void glow(const Shape& shape, Color color, float opacity) {
        const Transform back = _place.inverse();
        const Point at = placed(shape.centre);
        const float wide = shape.radius * std::hypot(_place.a, _place.c),
                    high = shape.radius * std::hypot(_place.b, _place.d), strength = .75f * 256 * opacity;
        const int left = std::max(0, int(at.x - wide)), right = std::min(_to.of.width, int(at.x + wide) + 1);
        const Point along{back.a / shape.radius, back.b / shape.radius};  // from one pixel to the next
        std::vector<int> parts(size_t(std::max(0, right - left)));
        for (int y = std::max(_to.from, int(at.y - high)); y < std::min(_to.until, int(at.y + high) + 1); ++y) {
            const Point first = back({float(left) + .5f, float(y) + .5f});
            const Point from{(first.x - shape.centre.x) / shape.radius, (first.y - shape.centre.y) / shape.radius};
            for (size_t i = 0; i < parts.size(); ++i) {
                const float far = distance(from.x + along.x * float(i), from.y + along.y * float(i));
                parts[i] = int(strength * std::max(0.f, 1 - far) + .5f);
            }
            uint8_t* pixel = pixelAt(left, y);
            for (const int part : parts) blend(std::exchange(pixel, pixel + 4), 1, color, part);
        }
    }

    void shadow(const std::vector<Point>& edge, float high, Color color, float opacity) {
        high *= _scale;
        for (size_t i = 1; i < edge.size(); ++i) {
            const Point from = placed(edge[i - 1]), to = placed(edge[i]);
            for (int x = std::max(0, int(std::ceil(from.x - .5f))); x < std::min(float(_to.of.width), to.x - .5f);
                 ++x) {
                const float y = from.y + (to.y - from.y) * (float(x) + .5f - from.x) / (to.x - from.x);
                for (int row = std::max(_to.from, int(y - high)); row < std::min(float(_to.until), y + 1); ++row) {
                    const float near = std::clamp(1 - (y - float(row)) / high, 0.f, 1.f);
                    blend(pixelAt(x, row), 1, color, int(256 * opacity * near * near));
                }
            }
        }
    }

private:
    const Strip _to;
    const Transform& _place;
    const float _scale;
    Color _top, _bottom;  // the gradient of the current shape, between these rows
    float _from = 0, _until = 1, _opacity = 1;
    std::optional<Color> _through;
    bool _round = false, _fade = false;  // then around _middle
    Point _middle;

    struct Outline {
        std::vector<FT_Vector> points;
        std::vector<std::remove_pointer_t<decltype(FT_Outline::tags)>> tags;  // signed only in an older FreeType
        std::vector<std::remove_pointer_t<decltype(FT_Outline::contours)>> ends;
        FT_Outline shape{};

        Outline(const Pen& pen, const Shape& from)
            : tags(from.tags.begin(), from.tags.end()), ends(from.ends.begin(), from.ends.end()) {
            for (const Point& point : from.points) {
                const Point at = pen.placed(point);
                points.push_back({FT_Pos(at.x * 64), FT_Pos((pen._to.of.height - at.y) * 64)});
            }
            shape.n_points = short(points.size());
            shape.n_contours = short(ends.size());
            shape.points = points.data();
            shape.tags = tags.data();
            shape.contours = ends.data();
        }
    };

    Point placed(Point p) const {
        return {_place.a * p.x + _place.c * p.y + _place.x, _place.b * p.x + _place.d * p.y + _place.y};
    }

    // For an empty run this may point to the end of the buffer.
    uint8_t* pixelAt(int x, int y) { return _to.of.rgba.data() + (size_t(y) * size_t(_to.of.width) + size_t(x)) * 4; }

    // Mixes a colour into some pixels, with a strength of `part` / 256. Calculates two of the four bytes at a time.
    static void blend(uint8_t* pixel, int count, Color color, int part) {
        constexpr uint32_t BYTES = 0xFF00FF, HALF = 0x800080;
        const uint32_t rest = uint32_t(256 - part), laid = uint32_t(part);
        const uint32_t even = (color.r | uint32_t(color.b) << 16) * laid + HALF,
                       odd = (color.g | uint32_t(255) << 16) * laid + HALF;
        for (int i = 0; i < count; ++i) {
            uint32_t was;
            memcpy(&was, pixel + 4 * i, 4);
            const uint32_t now =
                (((was & BYTES) * rest + even) >> 8 & BYTES) | (((was >> 8 & BYTES) * rest + odd) & ~BYTES);
            memcpy(pixel + 4 * i, &now, 4);
        }
    }

    // Most pixels lie inside a shape, in runs of a single opaque colour.
    void cover(int x, int y, int count, Color color) {
        uint8_t* pixel = pixelAt(x, y);
        const uint8_t inks[] = {color.r, color.g, color.b, 255};
        for (int i = 0; i < count; ++i) memcpy(pixel + 4 * i, inks, 4);
    }

    static float distance(float x, float y) { return std::sqrt(x * x + y * y); }

    void fill(FT_Outline& outline, Color top, Color bottom, float opacity) {
        FT_BBox box;
        FT_Outline_Get_CBox(&outline, &box);
        _top = top;
        _bottom = bottom;
        _opacity = opacity;
        _from = float(_to.of.height) - float(box.yMax) / 64;
        _until = float(_to.of.height) - float(box.yMin) / 64;
        _middle = {float(box.xMin + box.xMax) / 128, _from + (_fade ? .5f : .38f) * (_until - _from)};
        FT_Raster_Params how{};
        how.flags = FT_RASTER_FLAG_AA | FT_RASTER_FLAG_DIRECT | FT_RASTER_FLAG_CLIP;
        how.user = this;
        how.gray_spans = [](int y, int count, const FT_Span* spans, void* user) {
            auto& pen = *static_cast<Pen*>(user);
            const int row = pen._to.of.height - 1 - y;
            const float height = std::max(1.f, pen._until - pen._from);
            const auto colorAt = [&](float part) {
                part = std::clamp(part, 0.f, 1.f);
                if (!pen._through) return mix(pen._top, pen._bottom, part);
                return part < .5f ? mix(pen._top, *pen._through, part * 2)
                                  : mix(*pen._through, pen._bottom, part * 2 - 1);
            };
            Color color = colorAt((float(row) + .5f - pen._from) / height);
            const bool solid = pen._opacity >= 1 && !pen._round && !pen._fade;
            for (const FT_Span* span = spans; span < spans + count; ++span) {
                if (solid && span->coverage == 255) {
                    pen.cover(span->x, row, span->len, color);
                    continue;
                }
                const float alpha = float(span->coverage) / 255 * pen._opacity;
                if (!pen._round && !pen._fade) {
                    blend(pen.pixelAt(span->x, row), span->len, color, int(alpha * 256 + .5f));
                    continue;
                }
                for (int x = span->x; x < span->x + span->len; ++x) {
                    const float away =
                        distance(float(x) + .5f - pen._middle.x, float(row) + .5f - pen._middle.y) / height;
                    if (pen._round) color = colorAt(away / .72f);
                    const float clear = pen._fade ? std::max(0.f, 1 - 2 * away) : 1;
                    blend(pen.pixelAt(x, row), 1, color, int(alpha * clear * 256 + .5f));
                }
            }
        };
        // An edge that is nearly level takes a cell for each pixel of a row, and the library has room for some 600.
        constexpr int MOST_WIDE = 512;
        const int left = std::max(0, int(box.xMin / 64)), right = std::min(_to.of.width, int(box.xMax / 64) + 1);
        for (int from = left; from < right; from += MOST_WIDE) {
            how.clip_box = {from, _to.of.height - _to.until, std::min(from + MOST_WIDE, right),
                            _to.of.height - _to.from};
            if (const FT_Error error = FT_Outline_Render(library(), &outline, &how))
                throw std::runtime_error("a shape cannot be drawn, error " + std::to_string(error));
        }
    }
};

static void drawGroup(const Strip& to, const Transform& place, const Group& group, const Inks& inks, int from,
                      int until) {
    Pen pen(to, place);
    const bool seen = pen.touches(group.own);
    for (int i = from; i < std::min(until, int(group.shapes.size())); ++i) {
        const Shape& shape = group.shapes[size_t(i)];
        if (shape.put && !(inks.still && shape.put->moves.way)) {
            Inks faded = inks;
            faded.opacity *= shape.opacity;
            drawGroup(to, place * shape.at, *shape.put, faded, 0, INT_MAX);
        }
        if (!seen || shape.kind == Shape::Kind::Put) continue;
        const Color color = colorOf(shape, inks, shape.shade);
        if (shape.kind == Shape::Kind::Glow) {
            pen.glow(shape, color, shape.opacity * inks.opacity);
        } else if (shape.kind == Shape::Kind::Line) {
            pen.line(shape, shape.line, color, shape.opacity * inks.opacity);
        } else {
            const bool even = shape.flat || shape.bottom || shape.until || inks.flat;
            const Color bottom = shape.bottom              ? *shape.bottom
                                 : shape.until             ? colorOf(shape, inks, *shape.until)
                                 : shape.flat || inks.flat ? color
                                                           : shade(color, -.09f);
            std::optional<Color> through;
            if (shape.until && shape.shade > 0 && *shape.until < 0 && !shape.round) through = colorOf(shape, inks, 0);
            pen.fill(shape, even ? color : shade(color, .14f), through, bottom, shape.opacity * inks.opacity);
            if (shape.line > 0 && !inks.flat)
                pen.line(shape, shape.line, shade(color, -.62f), shape.opacity * inks.opacity);
        }
    }
}

static void drawRim(const Strip& to, const Transform& place, const Group& group, const Rim& rim, int from, int until) {
    Pen pen(to, place);
    for (int i = from; i < std::min(until, int(group.shapes.size())); ++i) {
        const Shape& shape = group.shapes[size_t(i)];
        if (shape.put) drawRim(to, place * shape.at, *shape.put, rim, 0, INT_MAX);
        if (shape.kind == Shape::Kind::Fill && shape.line > 0) {
            pen.fill(shape, rim.color, {}, rim.color, 1);
            pen.line(shape, 2 * shape.line + 2 * rim.width, rim.color, 1);
        } else if (shape.kind == Shape::Kind::Line && shape.line >= BOLD_LINE) {
            pen.line(shape, shape.line + 2 * rim.width, rim.color, 1);
        }
    }
}

static int inPixels(int side) { return std::clamp(side, 1, 4096); }

Drawing::Drawing(int width, int height)
    : _width(inPixels(width)), _height(inPixels(height)), _part{0, 0, _width, _height} {}

Drawing::Drawing(int width, int height, const Part& part)
    : _width(inPixels(width)),
      _height(inPixels(height)),
      _part{part.left, part.top, inPixels(part.width), inPixels(part.height)} {}

Drawing::Drawing(Bitmap bitmap) : Drawing(bitmap.width, bitmap.height) {
    then([bitmap = std::move(bitmap)](Bitmap& to) { to.rgba = bitmap.rgba; });
}

Bitmap Drawing::paint() const {
    Bitmap bitmap{_part.width, _part.height, clearPixels(size_t(_part.width) * size_t(_part.height) * 4)};
    paint({bitmap, 0, _part.height});
    return bitmap;
}

void Drawing::paint(const Strip& strip) const {
    for (const auto& step : _steps) step(strip);
}

int Drawing::strips(bool atOnce) const {
    constexpr int64_t MOST = 8;
    const int64_t least = atOnce ? 10000 : 100000;  // pixels
    return _whole ? 1 : int(std::clamp<int64_t>(int64_t(_part.width) * _part.height / least, 1, MOST));
}

void Drawing::then(std::function<void(Bitmap&)> step) {
    _whole = true;
    _steps.push_back([step = std::move(step)](const Strip& all) { step(all.of); });
}

void Drawing::draw(std::string_view name, const Transform& place, const Inks& inks, int from, int to) {
    if (!_groups) _groups = holdGroups();
    _steps.push_back([&group = groupOf(name), place = inPart(place), inks, from, until = to](const Strip& to) {
        drawGroup(to, place, group, inks, from, until);
    });
}

void Drawing::rim(std::string_view name, const Transform& place, const Rim& rim, int from, int to) {
    if (!_groups) _groups = holdGroups();
    _steps.push_back([&group = groupOf(name), place = inPart(place), rim, from, until = to](const Strip& to) {
        drawRim(to, place, group, rim, from, until);
    });
}

void Drawing::fill(const std::string& path, const Transform& place, Color top, Color bottom, float opacity) {
    _steps.push_back([path, place = inPart(place), top, bottom, opacity](const Strip& to) {
        Shape shape;
        if (readPath(path.c_str(), shape)) Pen(to, place).fill(shape, top, {}, bottom, opacity);
    });
}

void Drawing::line(const std::string& path, const Transform& place, float width, Color color, float opacity) {
    _steps.push_back([path, place = inPart(place), width, color, opacity](const Strip& to) {
        Shape shape;
        if (readPath(path.c_str(), shape)) Pen(to, place).line(shape, width, color, opacity);
    });
}

void Drawing::glow(Point at, float radius, const Transform& place, Color color, float opacity) {
    _steps.push_back([at, radius, place = inPart(place), color, opacity](const Strip& to) {
        Shape shape;
        shape.centre = at;
        shape.radius = radius;
        Pen(to, place).glow(shape, color, opacity);
    });
}

void Drawing::shadow(const std::vector<Point>& edge, float high, const Transform& place, Color color, float opacity) {
    _steps.push_back([edge, high, place = inPart(place), color, opacity](const Strip& to) {
        Pen(to, place).shadow(edge, high, color, opacity);
    });
}

// Enlarges `box` so that it includes the point.
static void include(std::optional<ShapeBox>& box, Point p, float around) {
    if (!box) box = {p.x, p.y, p.x, p.y};
    box = {std::min(box->left, p.x - around), std::min(box->top, p.y - around), std::max(box->right, p.x + around),
           std::max(box->bottom, p.y + around)};
}
enum class Count : uint8_t { All, WithRim, Body };

static void include(std::optional<ShapeBox>& box, const Group& group, Count what, const Transform& turn, float size) {
    for (const Shape& shape : group.shapes) {
        const bool rim = what == Count::WithRim, light = shape.kind == Shape::Kind::Glow || shape.fade;
        if (what == Count::Body && (light || shape.opacity < .5f)) continue;
        if (shape.put) include(box, *shape.put, what, turn * shape.at, size * std::abs(shape.at.d));
        const float lined =
            shape.kind == Shape::Kind::Fill ? 2 * shape.line + 2 * Rim().width : shape.line + 2 * Rim().width;
        const float around = shape.line > 0 ? size * (rim ? lined : shape.line) / 2 : 0;
        if (shape.kind == Shape::Kind::Glow) include(box, turn(shape.centre), size * shape.radius);
        for (size_t i = 0; i < shape.points.size(); ++i) {
            if (shape.tags[i] == FT_CURVE_TAG_ON) {
                include(box, turn(shape.points[i]), around);
            } else if (i > 0 && i + 2 < shape.points.size() && shape.tags[i - 1] == FT_CURVE_TAG_ON) {
                for (float part = .125f; part < 1; part += .125f) {
                    const Point* p = &shape.points[i - 1];
                    const float rest = 1 - part, a = rest * rest * rest, b = 3 * rest * rest * part,
                                c = 3 * rest * part * part, d = part * part * part;
                    include(box,
                            turn({a * p[0].x + b * p[1].x + c * p[2].x + d * p[3].x,
                                  a * p[0].y + b * p[1].y + c * p[2].y + d * p[3].y}),
                            around);
                }
            }
        }
    }
}

ShapeBox shapeBox(std::string_view name, bool rim, const Transform& turn) {
    std::optional<ShapeBox> box;
    include(box, groupOf(name), rim ? Count::WithRim : Count::All, turn, 1);
    return box.value_or(ShapeBox());
}

ShapeBox bodyBox(std::string_view name) {
    std::optional<ShapeBox> found;
    include(found, groupOf(name), Count::Body, {}, 1);
    const ShapeBox box = found.value_or(ShapeBox{0, 0, 1, 1});
    const float half = std::max(-box.left, box.right);
    const bool stands = box.bottom < -box.top / 3;
    return {-half, box.top, half, stands ? 0 : box.bottom};
}

Point shapeJoint(std::string_view group) { return groupOf(group).joint; }
