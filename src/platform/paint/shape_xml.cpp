#include "platform/paint/shape_xml.h"

#include <ft2build.h>
#include FT_OUTLINE_H

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <sstream>
#include <utility>

#include "platform/paint/color.h"
#include "platform/xml.h"

static constexpr size_t MOST_POINTS = 2000;

// Like strtof, which is several times slower for the thousands of short numbers in a place.
static float readNumber(const char* text, char** end) {
    const char* at = text;
    while (*at == ' ') ++at;
    const bool minus = *at == '-';
    if (minus) ++at;
    constexpr int MOST_DIGITS = 9;
    int digits = 0, whole = 0;
    double parts = 1;
    const auto take = [&] {
        const int before = digits;
        for (; *at >= '0' && *at <= '9' && digits < MOST_DIGITS; ++at, ++digits) whole = whole * 10 + (*at - '0');
        return digits - before;
    };
    take();
    if (*at == '.') {
        ++at;
        for (int i = take(); i > 0; --i) parts *= 10;
    }
    if (digits == 0 || digits == MOST_DIGITS || isalpha(static_cast<unsigned char>(*at))) return strtof(text, end);
    *end = const_cast<char*>(at);
    const auto value = float(whole / parts);
    return minus ? -value : value;
}

bool readPath(const char* text, Shape& into) {
    // Collect the points here first, so that the shape allocates its memory only once and without surplus.
    static thread_local std::vector<Point> points;
    static thread_local std::vector<char> tags;
    points.clear();
    tags.clear();
    char command = 0;
    into.open = true;
    const auto point = [&](char tag) {
        float value[2];
        for (float& v : value) {
            char* end;
            v = readNumber(text, &end);
            if (end == text || !(std::fabs(v) < 10000)) return false;
            for (text = end; *text == ' ' || *text == ',';) ++text;
        }
        points.push_back({value[0], value[1]});
        tags.push_back(tag);
        return points.size() <= MOST_POINTS;
    };
    const auto close = [&] {
        const short last = short(points.size()) - 1;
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
        if (points.empty() && command != 'M') return false;
        if (command == 'C' && !(point(FT_CURVE_TAG_CUBIC) && point(FT_CURVE_TAG_CUBIC))) return false;
        if (command == 'Z' || !point(FT_CURVE_TAG_ON)) return false;
    }
    close();
    into.points.assign(points.begin(), points.end());
    into.tags.assign(tags.begin(), tags.end());
    return !into.points.empty();
}

// The numbers of an attribute; those that it lacks are 0.
static std::array<float, 5> numbersOf(pugi::xml_attribute given) {
    std::array<float, 5> numbers{};
    const char* text = given.value();
    for (float& number : numbers) {
        char* end;
        const float read = readNumber(text, &end);
        number = std::fabs(read) < 10000 ? read : 0;
        text = end;
    }
    return numbers;
}

static void closeOutline(Shape& shape) {
    shape.points.push_back(shape.points.front());
    shape.tags.push_back(FT_CURVE_TAG_ON);
    shape.ends.push_back(short(shape.points.size() - 1));
}

// A box around `middle` whose corners are quarters of an oval.
static void makeRounded(Shape& into, Point middle, Point half, Point corner) {
    constexpr size_t POINTS = 17;
    into.points.reserve(POINTS);
    into.tags.reserve(POINTS);
    // The distance from the box's corner to the control points of a quarter circle, as a part of the radius.
    constexpr float HANDLE = .4477f;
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

static void makeStar(Shape& into, Point middle, float outer, float inner, int rays) {
    for (int i = 0; i < 2 * rays; ++i) {
        const float angle = float(M_PI) * float(i) / float(rays), radius = i % 2 ? inner : outer;
        into.points.push_back({middle.x + radius * std::sin(angle), middle.y - radius * std::cos(angle)});
        into.tags.push_back(FT_CURVE_TAG_ON);
    }
    closeOutline(into);
}

static bool isOutline(std::string_view name) {
    return name == "path" || name == "oval" || name == "box" || name == "star";
}

static bool readOutline(pugi::xml_attribute from, Shape& into) {
    const std::string_view kind = from.name();
    if (!from || kind == "path") return readPath(from.value(), into);
    const std::array<float, 5> given = numbersOf(from);
    if (kind == "oval") {
        const auto [x, y, wide, high, unused] = given;
        const Point radii{wide, high > 0 ? high : wide};
        makeRounded(into, {x, y}, radii, radii);
    } else if (kind == "box") {
        const auto [left, top, width, height, corner] = given;
        makeRounded(into, {left + width / 2, top + height / 2}, {width / 2, height / 2}, {corner, corner});
    } else {
        const auto [x, y, outer, inner, rays] = given;
        makeStar(into, {x, y}, outer, inner, std::clamp(int(rays), 2, 60));
    }
    return true;
}

static Shape mirrored(Shape shape, float axis) {
    for (Point& point : shape.points) point.x = 2 * axis - point.x;
    shape.centre.x = 2 * axis - shape.centre.x;
    return shape;
}

// "sway 4 3.5": how far, and how many seconds it takes.
static Motion readMotion(const XmlFile& file, pugi::xml_attribute given, pugi::xml_node of) {
    static constexpr std::pair<const char*, Motion::Way> WAYS[] = {{"turn", Motion::Turn},
                                                                   {"sway", Motion::Sway},
                                                                   {"bob", Motion::Bob},
                                                                   {"drift", Motion::Drift},
                                                                   {"rise", Motion::Rise}};
    std::istringstream words(given.value());
    std::string name;
    Motion motion;
    if (words >> name >> motion.far >> motion.seconds && motion.seconds > 0)
        for (const auto& [word, way] : WAYS)
            if (name == word) motion.way = way;
    if (!motion.way) report({file.place(of), ": moves takes a way, how far and its seconds"});
    return motion;
}

static float numberOf(pugi::xml_attribute given, float least, float most, float otherwise = 0) {
    char* end;
    const float value = readNumber(given.value(), &end);
    return value >= least && value <= most ? value : otherwise;
}

static void reportAttribute(const XmlFile& file, pugi::xml_node of, std::string_view name) {
    report({file.place(of), ": a ", of.name(), " has no ", name});
}

static Shape readPut(const XmlFile& file, pugi::xml_node from) {
    Shape put;
    put.kind = Shape::Kind::Put;
    Point at;
    float size = 1;
    bool mirror = false;
    for (const pugi::xml_attribute given : from.attributes()) {
        const std::string_view name = given.name();
        if (name == "group" || name == "figure") {
            put.name = given.value();
            put.figure = name == "figure";
        } else if (name == "x") {
            at.x = given.as_float();
        } else if (name == "y") {
            at.y = given.as_float();
        } else if (name == "size") {
            size = given.as_float();
        } else if (name == "mirror") {
            mirror = given.as_bool();
        } else if (name == "opacity") {
            put.opacity = std::clamp(given.as_float(), 0.f, 1.f);
        } else {
            reportAttribute(file, from, name);
        }
    }
    put.at = moved(at.x, at.y) * scaled(mirror ? -size : size, size);
    return put;
}

// Reads attributes that only a <Fill> has.
static bool readFilling(pugi::xml_attribute given, Shape& into) {
    const std::string_view name = given.name();
    if (name == "flat")
        into.flat = given.as_bool();
    else if (name == "bottom")
        into.bottom = hexColor(given.value());
    else if (name == "fade")
        into.fade = given.as_bool();
    else if (name == "until")
        into.until = numberOf(given, -1, 1);
    else if (name == "round")
        into.round = given.as_bool();
    else
        return false;
    return true;
}

void readShape(const XmlFile& file, pugi::xml_node from, Group& into) {
    Shape shape;
    const std::string_view kind = from.name();
    if (kind == "Put") return into.shapes.push_back(readPut(file, from));
    if (kind == "Line")
        shape.kind = Shape::Kind::Line;
    else if (kind == "Glow")
        shape.kind = Shape::Kind::Glow;
    else if (kind != "Fill")
        return report({file.place(from), ": no shape ", kind});
    const bool fill = shape.kind == Shape::Kind::Fill, glow = shape.kind == Shape::Kind::Glow;
    pugi::xml_attribute outline;
    std::optional<float> mirror;
    for (const pugi::xml_attribute given : from.attributes()) {
        const std::string_view name = given.name();
        if (name == "color") {
            if (const auto fixed = hexColor(given.value()))
                shape.color = *fixed;
            else
                shape.name = given.value();
        } else if (!glow && isOutline(name)) {
            outline = given;
        } else if (name == "opacity") {
            shape.opacity = numberOf(given, 0, 1, 1);
        } else if (!glow && name == (fill ? "line" : "width")) {
            shape.line = numberOf(given, 0, 1000);
        } else if (glow && name == "x") {
            shape.centre.x = numberOf(given, -10000, 10000);
        } else if (glow && name == "y") {
            shape.centre.y = numberOf(given, -10000, 10000);
        } else if (glow && name == "radius") {
            shape.radius = numberOf(given, 0, 1000);
        } else if (name == "shade") {
            shape.shade = numberOf(given, -1, 1);
        } else if (name == "mirror") {
            mirror = numberOf(given, -10000, 10000);
        } else if (!fill || !readFilling(given, shape)) {
            reportAttribute(file, from, name);
        }
    }
    if (!glow && !readOutline(outline, shape)) return report({file.place(from), ": a path of M, L, C and Z is wanted"});
    if (mirror) into.shapes.push_back(mirrored(shape, *mirror));
    into.shapes.push_back(std::move(shape));
}

void readOwn(const XmlFile& file, pugi::xml_node from, Group& into) {
    for (const pugi::xml_attribute given : from.attributes()) {
        const std::string_view name = given.name();
        if (name == "x")
            into.joint.x = given.as_float();
        else if (name == "y")
            into.joint.y = given.as_float();
        else if (name == "top")
            into.frame.top = given.as_float();
        else if (name == "width")
            into.frame.right = given.as_float();
        else if (name == "foot")
            into.frame.bottom = given.as_float();
        else if (name == "moves")
            into.moves = readMotion(file, given, from);
        else if (name != "name")
            reportAttribute(file, from, name);
    }
}
