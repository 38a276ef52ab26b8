#include "platform/paint/shapes.h"

#include <ft2build.h>
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <map>
#include <utility>

#include "platform/device/folder.h"
#include "platform/paint/color.h"
#include "platform/paint/pixels.h"
#include "platform/xml.h"

namespace {
constexpr Color PAPER{0xFF, 0xF7, 0xE6};
constexpr float BOLD_LINE = 4;  // a bare line this wide has a rim of its own
constexpr float RIM_WIDTH = 9;  // of the pen that draws the rim, beside the line itself
constexpr size_t MOST_POINTS = 2000;

struct Shape {
    enum class Kind : uint8_t { Fill, Line, Glow } kind = Kind::Fill;
    std::string slot;  // empty: `color` holds
    Color color;
    std::optional<Color> bottom;  // of a gradient that the file gives itself
    std::optional<float> until;   // the same in shades of the one colour; light to dark leads through the colour itself
    float shade = 0, opacity = 1, line = 0;
    bool flat = false, open = false, round = false;  // round: the gradient runs from the middle to the corners
    bool fade = false;                               // clear at the edge, as light is
    Point centre;                                    // of a glow
    float radius = 0;
    std::vector<Point> points;
    std::vector<char> tags;
    std::vector<short> ends;
};

struct Group {
    std::vector<Shape> shapes;
    Point joint;
};

// Reads a path of absolute M, L, C and Z commands.
bool readPath(const char* text, Shape& into) {
    char command = 0;
    into.open = true;
    const auto point = [&](char tag) {
        float value[2];
        for (float& v : value) {
            char* end;
            v = strtof(text, &end);
            if (end == text || !(std::fabs(v) < 10000)) return false;
            for (text = end; *text == ' ' || *text == ',';) ++text;
        }
        into.points.push_back({value[0], value[1]});
        into.tags.push_back(tag);
        return into.points.size() <= MOST_POINTS;
    };
    const auto close = [&] {
        const short last = short(into.points.size()) - 1;
        if (last >= 0 && (into.ends.empty() || into.ends.back() != last)) into.ends.push_back(last);
    };
    while (*text) {
        if (strchr("MLCZ", *text)) {
            command = *text++;
            if (command == 'Z') into.open = false;
            if (command == 'M') close();
            while (*text == ' ') ++text;
            if (command == 'Z') continue;
        }
        if (into.points.empty() && command != 'M') return false;
        if (command == 'C' && !(point(FT_CURVE_TAG_CUBIC) && point(FT_CURVE_TAG_CUBIC))) return false;
        if (command == 'Z' || !point(FT_CURVE_TAG_ON)) return false;
    }
    close();
    return !into.points.empty();
}

// The numbers of an attribute; those that it lacks are 0.
std::array<float, 5> numbersOf(pugi::xml_attribute given) {
    std::array<float, 5> numbers{};
    const char* text = given.value();
    for (float& number : numbers) {
        char* end;
        const float read = strtof(text, &end);
        number = std::fabs(read) < 10000 ? read : 0;
        text = end;
    }
    return numbers;
}

void closeOutline(Shape& shape) {
    shape.points.push_back(shape.points.front());
    shape.tags.push_back(FT_CURVE_TAG_ON);
    shape.ends.push_back(short(shape.points.size() - 1));
}

// A box around `middle` whose corners are quarters of an oval.
void makeRounded(Shape& into, Point middle, Point half, Point corner) {
    constexpr float HANDLE = .4477f;  // of a radius: from the box's corner to where a quarter circle's handle ends
    for (const Point side : {Point{1, -1}, Point{1, 1}, Point{-1, 1}, Point{-1, -1}}) {
        const auto inset = [&](float x, float y) {
            return Point{middle.x + side.x * (half.x - x * corner.x), middle.y + side.y * (half.y - y * corner.y)};
        };
        std::array<Point, 4> arc{inset(1, 0), inset(HANDLE, 0), inset(0, HANDLE), inset(0, 1)};
        if (side.x == side.y) std::reverse(arc.begin(), arc.end());
        into.points.insert(into.points.end(), arc.begin(), arc.end());
        into.tags.insert(into.tags.end(), {FT_CURVE_TAG_ON, FT_CURVE_TAG_CUBIC, FT_CURVE_TAG_CUBIC, FT_CURVE_TAG_ON});
    }
    closeOutline(into);
}

void makeStar(Shape& into, Point middle, float outer, float inner, int rays) {
    for (int i = 0; i < 2 * rays; ++i) {
        const float angle = float(M_PI) * float(i) / float(rays), radius = i % 2 ? inner : outer;
        into.points.push_back({middle.x + radius * std::sin(angle), middle.y - radius * std::cos(angle)});
        into.tags.push_back(FT_CURVE_TAG_ON);
    }
    closeOutline(into);
}

bool readOutline(pugi::xml_node from, Shape& into) {
    if (const pugi::xml_attribute path = from.attribute("path")) return readPath(path.value(), into);
    if (const pugi::xml_attribute oval = from.attribute("oval")) {
        const auto [x, y, wide, high, unused] = numbersOf(oval);
        const Point radii{wide, high > 0 ? high : wide};
        makeRounded(into, {x, y}, radii, radii);
    } else if (const pugi::xml_attribute box = from.attribute("box")) {
        const auto [left, top, width, height, corner] = numbersOf(box);
        makeRounded(into, {left + width / 2, top + height / 2}, {width / 2, height / 2}, {corner, corner});
    } else if (const pugi::xml_attribute star = from.attribute("star")) {
        const auto [x, y, outer, inner, rays] = numbersOf(star);
        makeStar(into, {x, y}, outer, inner, std::clamp(int(rays), 2, 60));
    }
    return !into.points.empty();
}

Shape mirrored(Shape shape, float axis) {
    for (Point& point : shape.points) point.x = 2 * axis - point.x;
    shape.centre.x = 2 * axis - shape.centre.x;
    return shape;
}

void readShape(const XmlFile& file, pugi::xml_node from, Group& into) {
    Shape shape;
    const std::string_view kind = from.name();
    if (kind == "Line")
        shape.kind = Shape::Kind::Line;
    else if (kind == "Glow")
        shape.kind = Shape::Kind::Glow;
    else if (kind != "Fill")
        return report({file.place(from), ": no shape ", kind});
    const std::string color = from.attribute("color").value();
    if (const auto fixed = hexColor(color))
        shape.color = *fixed;
    else
        shape.slot = color;
    shape.bottom = hexColor(from.attribute("bottom").value());
    const auto number = [&](const char* name, float missing, float least, float most) {
        const float value = from.attribute(name).as_float(missing);
        return value >= least && value <= most ? value : missing;
    };
    shape.shade = number("shade", 0, -1, 1);
    shape.opacity = number("opacity", 1, 0, 1);
    shape.line = number(kind == "Line" ? "width" : "line", 0, 0, 1000);
    shape.flat = from.attribute("flat").as_bool();
    shape.round = from.attribute("round").as_bool();
    shape.fade = from.attribute("fade").as_bool();
    if (from.attribute("until")) shape.until = number("until", 0, -1, 1);
    shape.centre = {number("x", 0, -10000, 10000), number("y", 0, -10000, 10000)};
    shape.radius = number("radius", 0, 0, 1000);
    if (shape.kind != Shape::Kind::Glow && !readOutline(from, shape))
        return report({file.place(from), ": a path of M, L, C and Z is wanted"});
    if (from.attribute("mirror")) into.shapes.push_back(mirrored(shape, number("mirror", 0, -10000, 10000)));
    into.shapes.push_back(std::move(shape));
}

using Groups = std::map<std::string, Group, std::less<>>;

const Groups& groups() {
    static const Groups all = [] {
        Groups read;
        for (const std::string& path : filesIn("res/look", ".xml")) {
            const XmlFile file(path);
            for (const pugi::xml_node from : file.root().children("Group")) {
                const auto [made, fresh] = read.emplace(from.attribute("name").value(), Group());
                if (!fresh) {
                    report({file.place(from), ": a second group ", made->first});
                    continue;
                }
                Group& group = made->second;
                group.joint = {from.attribute("x").as_float(), from.attribute("y").as_float()};
                for (const pugi::xml_node shape : from.children()) readShape(file, shape, group);
            }
        }
        return read;
    }();
    return all;
}

const Group& groupOf(std::string_view name) {
    static const Group none;
    const auto found = groups().find(name);
    if (found != groups().end()) return found->second;
    report({"no drawn picture ", name});
    return none;
}

// Each thread has its own: one may not be used by two.
FT_Library library() {
    struct Own {
        FT_Library made = nullptr;
        Own() { FT_Init_FreeType(&made); }
        ~Own() { FT_Done_FreeType(made); }
    };
    static thread_local const Own own;
    return own.made;
}

Color colorOf(const Shape& shape, const Inks& inks, float by) {
    Color color = shape.color;
    for (const auto& [slot, ink] : inks.slots)
        if (slot == shape.slot) color = ink;
    by += inks.shade;
    return by == 0 ? color : shade(color, by);
}
}  // namespace

// Draws outlines into a drawing's pixels.
class Pen {
public:
    Pen(const Strip& to, const Transform& place)
        : _to(to), _place(place), _scale(std::sqrt(std::fabs(place.a * place.d - place.b * place.c))) {}

    void fill(const Shape& shape, Color top, std::optional<Color> through, Color bottom, float opacity) {
        if (!touches(shape, 0)) return;
        Outline outline(*this, shape);
        _round = shape.round, _fade = shape.fade, _through = through;
        fill(outline.shape, top, bottom, opacity);
    }

    void line(const Shape& shape, float width, Color color, float opacity) {
        if (!touches(shape, width * _scale / 2)) return;
        Outline outline(*this, shape);
        _round = _fade = false, _through.reset();
        FT_Stroker stroker;
        if (FT_Stroker_New(library(), &stroker)) return;
        FT_Stroker_Set(stroker, FT_Fixed(width * _scale * 32), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_UInt points = 0, contours = 0;
        FT_Outline drawn;
        if (!FT_Stroker_ParseOutline(stroker, &outline.shape, shape.open) &&
            !FT_Stroker_GetCounts(stroker, &points, &contours) && points && points < 32000 &&
            !FT_Outline_New(library(), points, FT_Int(contours), &drawn)) {
            drawn.n_points = drawn.n_contours = 0;
            FT_Stroker_Export(stroker, &drawn);
            fill(drawn, color, color, opacity);
            FT_Outline_Done(library(), &drawn);
        }
        FT_Stroker_Done(stroker);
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
    Color _top, _bottom;  // of the outline being filled, between these rows
    float _from = 0, _until = 1, _opacity = 1;
    std::optional<Color> _through;
    bool _round = false, _fade = false;  // then around _middle
    Point _middle;

    struct Outline {
        std::vector<FT_Vector> points;
        std::vector<char> tags;
        std::vector<short> ends;
        FT_Outline shape{};
        Outline(const Pen& pen, const Shape& from) : tags(from.tags), ends(from.ends) {
            for (const Point& point : from.points) {
                const Point at = pen.placed(point);
                points.push_back({FT_Pos(at.x * 64), FT_Pos((pen._to.of.height - at.y) * 64)});
            }
            shape.n_points = short(points.size()), shape.n_contours = short(ends.size());
            shape.points = points.data(), shape.tags = tags.data(), shape.contours = ends.data();
        }
    };

    // Does it reach into the strip, with so many pixels around it?
    bool touches(const Shape& shape, float around) const {
        float top = 1e9f, bottom = -1e9f;
        for (const Point& point : shape.points) {
            const float y = placed(point).y;
            top = std::min(top, y), bottom = std::max(bottom, y);
        }
        return bottom + around > float(_to.from) - 1 && top - around < float(_to.until) + 1;
    }

    Point placed(Point p) const {
        return {_place.a * p.x + _place.c * p.y + _place.x, _place.b * p.x + _place.d * p.y + _place.y};
    }

    uint8_t* pixelAt(int x, int y) { return &_to.of.rgba[(size_t(y) * size_t(_to.of.width) + size_t(x)) * 4]; }
    // Lays `part` of 256 of a colour over some pixels, two of their four bytes at a time.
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

    // Most pixels lie inside a shape, in runs of one colour that hide what was there.
    void cover(int x, int y, int count, Color color) {
        uint8_t* pixel = pixelAt(x, y);
        const uint8_t inks[] = {color.r, color.g, color.b, 255};
        for (int i = 0; i < count; ++i) memcpy(pixel + 4 * i, inks, 4);
    }
    static float distance(float x, float y) { return std::sqrt(x * x + y * y); }

    void fill(FT_Outline& outline, Color top, Color bottom, float opacity) {
        FT_BBox box;
        FT_Outline_Get_CBox(&outline, &box);
        _top = top, _bottom = bottom, _opacity = opacity;
        _from = float(_to.of.height) - float(box.yMax) / 64, _until = float(_to.of.height) - float(box.yMin) / 64;
        _middle = {float(box.xMin + box.xMax) / 128, _from + (_fade ? .5f : .38f) * (_until - _from)};
        FT_Raster_Params how{};
        how.flags = FT_RASTER_FLAG_AA | FT_RASTER_FLAG_DIRECT | FT_RASTER_FLAG_CLIP;
        how.clip_box = {0, _to.of.height - _to.until, _to.of.width, _to.of.height - _to.from};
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
        FT_Outline_Render(library(), &outline, &how);
    }
};

static void drawShapes(const Strip& to, const Transform& place, const std::vector<Shape>& shapes, const Inks& inks,
                       int from, int until) {
    Pen pen(to, place);
    for (int i = from; i < std::min(until, int(shapes.size())); ++i) {
        const Shape& shape = shapes[size_t(i)];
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

static void drawRim(const Strip& to, const Transform& place, const std::vector<Shape>& shapes, int from, int until) {
    Pen pen(to, place);
    for (int i = from; i < std::min(until, int(shapes.size())); ++i) {
        const Shape& shape = shapes[size_t(i)];
        if (shape.kind == Shape::Kind::Fill && shape.line > 0) {
            pen.fill(shape, PAPER, {}, PAPER, 1);
            pen.line(shape, 2 * shape.line + RIM_WIDTH, PAPER, 1);
        } else if (shape.kind == Shape::Kind::Line && shape.line >= BOLD_LINE) {
            pen.line(shape, shape.line + RIM_WIDTH, PAPER, 1);
        }
    }
}

Drawing::Drawing(int width, int height) : _width(std::clamp(width, 1, 4096)), _height(std::clamp(height, 1, 4096)) {}
Drawing::Drawing(Bitmap bitmap) : _width(bitmap.width), _height(bitmap.height) {
    then([bitmap = std::move(bitmap)](Bitmap& to) { to.rgba = bitmap.rgba; });
}

Bitmap Drawing::paint() const {
    Bitmap bitmap{_width, _height, clearPixels(size_t(_width) * size_t(_height) * 4)};
    paint({bitmap, 0, _height});
    return bitmap;
}
void Drawing::paint(const Strip& strip) const {
    for (const auto& step : _steps) step(strip);
}
int Drawing::strips() const {
    constexpr int64_t LEAST = 100000, MOST = 8;  // pixels
    return _whole ? 1 : int(std::clamp<int64_t>(int64_t(_width) * _height / LEAST, 1, MOST));
}
void Drawing::then(std::function<void(Bitmap&)> step) {
    _whole = true;
    _steps.push_back([step = std::move(step)](const Strip& all) { step(all.of); });
}

void Drawing::draw(std::string_view name, const Transform& place, const Inks& inks, int from, int to) {
    _steps.push_back([&shapes = groupOf(name).shapes, place, inks, from, until = to](const Strip& to) {
        drawShapes(to, place, shapes, inks, from, until);
    });
}
void Drawing::rim(std::string_view name, const Transform& place, int from, int to) {
    _steps.push_back([&shapes = groupOf(name).shapes, place, from, until = to](const Strip& to) {
        drawRim(to, place, shapes, from, until);
    });
}
void Drawing::fill(const std::string& path, const Transform& place, Color top, Color bottom, float opacity) {
    _steps.push_back([path, place, top, bottom, opacity](const Strip& to) {
        Shape shape;
        if (readPath(path.c_str(), shape)) Pen(to, place).fill(shape, top, {}, bottom, opacity);
    });
}
void Drawing::line(const std::string& path, const Transform& place, float width, Color color, float opacity) {
    _steps.push_back([path, place, width, color, opacity](const Strip& to) {
        Shape shape;
        if (readPath(path.c_str(), shape)) Pen(to, place).line(shape, width, color, opacity);
    });
}
void Drawing::glow(Point at, float radius, const Transform& place, Color color, float opacity) {
    _steps.push_back([at, radius, place, color, opacity](const Strip& to) {
        Shape shape;
        shape.centre = at;
        shape.radius = radius;
        Pen(to, place).glow(shape, color, opacity);
    });
}
void Drawing::shadow(const std::vector<Point>& edge, float high, const Transform& place, Color color, float opacity) {
    _steps.push_back(
        [edge, high, place, color, opacity](const Strip& to) { Pen(to, place).shadow(edge, high, color, opacity); });
}

bool hasShapes(std::string_view group) { return groups().count(group) > 0; }

ShapeBox shapeBox(std::string_view name, bool rim, const Transform& turn) {
    ShapeBox box;
    bool first = true;
    const auto include = [&](Point at, float around) {
        const Point p = turn(at);
        if (std::exchange(first, false)) box = {p.x, p.y, p.x, p.y};
        box = {std::min(box.left, p.x - around), std::min(box.top, p.y - around), std::max(box.right, p.x + around),
               std::max(box.bottom, p.y + around)};
    };
    for (const Shape& shape : groupOf(name).shapes) {
        const float lined = shape.kind == Shape::Kind::Fill ? 2 * shape.line + RIM_WIDTH : shape.line + RIM_WIDTH;
        const float around = shape.line > 0 ? (rim ? lined : shape.line) / 2 : 0;
        if (shape.kind == Shape::Kind::Glow) include(shape.centre, shape.radius);
        for (size_t i = 0; i < shape.points.size(); ++i) {
            if (shape.tags[i] == FT_CURVE_TAG_ON) {
                include(shape.points[i], around);
            } else if (i > 0 && i + 2 < shape.points.size() && shape.tags[i - 1] == FT_CURVE_TAG_ON) {
                for (float part = .125f; part < 1; part += .125f) {
                    const Point* p = &shape.points[i - 1];
                    const float rest = 1 - part, a = rest * rest * rest, b = 3 * rest * rest * part,
                                c = 3 * rest * part * part, d = part * part * part;
                    include({a * p[0].x + b * p[1].x + c * p[2].x + d * p[3].x,
                             a * p[0].y + b * p[1].y + c * p[2].y + d * p[3].y},
                            around);
                }
            }
        }
    }
    return box;
}

Point shapeJoint(std::string_view group) { return groupOf(group).joint; }
