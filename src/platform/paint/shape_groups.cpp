#include "platform/paint/shape_groups.h"

#include <ft2build.h>
#include FT_OUTLINE_H

#include <algorithm>
#include <array>
#include <atomic>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <sstream>
#include <thread>
#include <tuple>
#include <utility>

#include "platform/crew.h"
#include "platform/device/files.h"
#include "platform/device/folder.h"
#include "platform/device/from_files.h"
#include "platform/paint/color.h"
#include "platform/paint/places.h"
#include "platform/xml.h"

static constexpr size_t MOST_POINTS = 2000;

// As strtof, which takes several times as long for the thousands of short numbers in a place.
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
    // Read here first, so that a shape takes its memory once, and no more than it needs.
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

namespace {
// The numbers of an attribute; those that it lacks are 0.
std::array<float, 5> numbersOf(pugi::xml_attribute given) {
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

void closeOutline(Shape& shape) {
    shape.points.push_back(shape.points.front());
    shape.tags.push_back(FT_CURVE_TAG_ON);
    shape.ends.push_back(short(shape.points.size() - 1));
}

// A box around `middle` whose corners are quarters of an oval.
void makeRounded(Shape& into, Point middle, Point half, Point corner) {
    constexpr size_t POINTS = 17;
    into.points.reserve(POINTS);
    into.tags.reserve(POINTS);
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

bool isOutline(std::string_view name) { return name == "path" || name == "oval" || name == "box" || name == "star"; }

bool readOutline(pugi::xml_attribute from, Shape& into) {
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

Shape mirrored(Shape shape, float axis) {
    for (Point& point : shape.points) point.x = 2 * axis - point.x;
    shape.centre.x = 2 * axis - shape.centre.x;
    return shape;
}

// "sway 4 3.5": how far, and how many seconds it takes.
Motion readMotion(const XmlFile& file, pugi::xml_attribute given, pugi::xml_node of) {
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

float numberOf(pugi::xml_attribute given, float least, float most, float otherwise = 0) {
    char* end;
    const float value = readNumber(given.value(), &end);
    return value >= least && value <= most ? value : otherwise;
}

void reportAttribute(const XmlFile& file, pugi::xml_node of, std::string_view name) {
    report({file.place(of), ": a ", of.name(), " has no ", name});
}

Shape readPut(const XmlFile& file, pugi::xml_node from) {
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
    put.place = moved(at.x, at.y) * scaled(mirror ? -size : size, size);
    return put;
}

// Those that only a <Fill> has.
bool readFilling(pugi::xml_attribute given, Shape& into) {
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

void readOwn(const XmlFile& file, pugi::xml_node from, Group& into) {  // without its shapes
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

// The groups of some files, and those that they put together.
class Groups {
public:
    // `place` is put before the names of the groups in its file.
    void read(const XmlFile& file, const std::string& place = "") {
        for (const pugi::xml_node from : file.root().children("Group")) {
            const auto [made, fresh] = _all.emplace(place + from.attribute("name").value(), Group());
            if (!fresh) {
                report({file.place(from), ": a second group ", made->first});
                continue;
            }
            Group& group = made->second;
            readOwn(file, from, group);
            size_t shapes = 0;
            for (const pugi::xml_node shape : from.children()) shapes += shape.attribute("mirror") ? 2 : 1;
            group.shapes.reserve(shapes);
            for (const pugi::xml_node shape : from.children()) {
                if (shape.name() == std::string_view("Put")) {
                    group.shapes.push_back(readPut(file, shape));
                    if (!group.shapes.back().figure)
                        _puts.push_back({&group, group.shapes.size() - 1, place, file.place(shape)});
                } else {
                    readShape(file, shape, group);
                }
            }
            for (const Shape& shape : group.shapes) widen(group.own, shape);
        }
    }
    // After all of them are read. A file's own groups come before others.
    void join(const Group* (*other)(std::string_view)) {
        for (const auto& [group, index, place, where] : _puts) {
            Shape& put = group->shapes[index];
            const Group* found = find(place + put.name);
            if (found)
                put.name = place + put.name;
            else if (other)
                found = other(put.name);
            if (!found) report({where, ": no group ", put.name});
            if (found && leads(*found, *group)) {
                report({where, ": ", put.name, " would hold itself"});
                found = nullptr;
            }
            put.put = found;
        }
        _puts.clear();
    }
    const Group* find(std::string_view name) const {
        const auto found = _all.find(name);
        return found == _all.end() ? nullptr : &found->second;
    }
    // The places whose groups these put, before they are joined.
    std::set<std::string> otherPlaces() const {
        std::set<std::string> all;
        for (const Put& put : _puts) {
            const std::string& name = put.group->shapes[put.index].name;
            if (const size_t slash = name.find('/'); slash != name.npos) all.insert(name.substr(0, slash));
        }
        return all;
    }
    std::vector<std::string> names() const {
        std::vector<std::string> all;
        for (const auto& [name, group] : _all) all.push_back(name);
        return all;
    }

private:
    struct Put {
        Group* group;
        size_t index;
        std::string place, where;
    };
    std::map<std::string, Group, std::less<>> _all;
    std::vector<Put> _puts;

    static void widen(ShapeBox& box, const Shape& shape) {
        const auto include = [&box](Point at, float around) {
            box = {std::min(box.left, at.x - around), std::min(box.top, at.y - around),
                   std::max(box.right, at.x + around), std::max(box.bottom, at.y + around)};
        };
        if (shape.kind == Shape::Kind::Glow) include(shape.centre, shape.radius);
        for (const Point& point : shape.points) include(point, shape.line / 2);
    }
    static bool leads(const Group& from, const Group& to) {
        return &from == &to || std::any_of(from.shapes.begin(), from.shapes.end(),
                                           [&](const Shape& shape) { return shape.put && leads(*shape.put, to); });
    }
};

// What a thread of the crew reads while nothing else is to be done.
class PlacesAhead {
public:
    std::atomic<int> running = 0;
    std::atomic<bool> ends = false;

    explicit PlacesAhead(const std::map<std::string, Groups>& known) {
        for (const std::string& file : filesIn("res/look/places", ".xml"))
            if (std::string place = std::filesystem::path(file).stem().string(); !known.count(place))
                _files.emplace_back(std::move(place), file);
        std::error_code missing;
        std::stable_sort(_files.begin(), _files.end(), [&](const auto& one, const auto& other) {
            return std::filesystem::file_size(one.second, missing) < std::filesystem::file_size(other.second, missing);
        });
    }
    bool readsNext() {  // false when all are read
        std::string file;
        {
            const std::lock_guard lock(_mutex);
            if (_files.empty()) return false;
            std::tie(_now, file) = std::move(_files.back());
            _files.pop_back();
        }
        std::error_code missing;
        if (const auto size = std::filesystem::file_size(file, missing); !missing) _bytes += size;
        Groups groups;
        groups.read(XmlFile(file), _now + "/");
        const std::set<std::string> others = groups.otherPlaces();
        const std::lock_guard lock(_mutex);
        _read.emplace(std::exchange(_now, ""), std::move(groups));
        std::stable_partition(_files.begin(), _files.end(), [&](const auto& one) { return !others.count(one.first); });
        constexpr size_t MOST = 8 << 20;  // bytes
        if (_bytes > MOST) _files.clear();
        return true;
    }
    // Waits only for one that is being read just now.
    std::optional<Groups> take(const std::string& place) {
        ends = true;
        std::unique_lock lock(_mutex);
        if (_now == place) {
            lock.unlock();
            Crew::get().finish(running);
            lock.lock();
        }
        _files.erase(std::remove_if(_files.begin(), _files.end(), [&](const auto& one) { return one.first == place; }),
                     _files.end());
        const auto found = _read.find(place);
        if (found == _read.end()) return {};
        Groups taken = std::move(found->second);
        _read.erase(found);
        return taken;
    }
    bool isDone() {
        const std::lock_guard lock(_mutex);
        return running == 0 && _files.empty();
    }

private:
    std::mutex _mutex;
    std::vector<std::pair<std::string, std::string>> _files;  // by place, the next one last
    std::map<std::string, Groups> _read;
    std::string _now;  // is being read
    size_t _bytes = 0;
};

// All that have been read.
struct KnownGroups {
    Groups shared;
    std::recursive_mutex reading;  // of the places
    std::map<std::string, Groups> places;
    std::shared_ptr<PlacesAhead> ahead;

    KnownGroups() {
        for (const std::string& path : filesIn("res/look", ".xml")) shared.read(XmlFile(path));
        shared.join(nullptr);
    }
    ~KnownGroups() {
        if (ahead) ahead->ends = true;
    }
};
FromFiles<KnownGroups>& known() {
    static FromFiles<KnownGroups> all;
    return all;
}

const Group* findGroup(std::string_view name);

// A place's groups are read when the first of them is wanted, on whatever thread that is.
const Groups& placeGroups(const std::string& place) {
    KnownGroups& all = *known();
    const std::lock_guard lock(all.reading);
    const auto [made, fresh] = all.places.try_emplace(place);
    if (!fresh) return made->second;
    const std::string path = "res/look/places/" + place + ".xml";
    if (std::optional<Groups> read = all.ahead ? all.ahead->take(place) : std::nullopt)
        made->second = std::move(*read);
    else if (!g_getdecode(path).empty())
        made->second.read(XmlFile::stored(path), place + "/");
    made->second.join(findGroup);
    return made->second;
}

const Group* findGroup(std::string_view name) {
    const size_t slash = name.find('/');
    return slash == std::string_view::npos ? known()->shared.find(name)
                                           : placeGroups(std::string(name.substr(0, slash))).find(name);
}
}  // namespace

void readPlacesAhead() {
    static const bool alone = std::thread::hardware_concurrency() < 2;  // asking takes its time
    KnownGroups& all = *known();
    std::shared_ptr<PlacesAhead>& ahead = all.ahead;
    const std::unique_lock lock(all.reading, std::try_to_lock);
    if (alone || !lock || (ahead && ahead->isDone()) || Crew::get().isBusy()) return;
    if (!ahead) ahead = std::make_shared<PlacesAhead>(all.places);
    if (ahead->running) return;
    ahead->running = 1;
    ahead->ends = false;
    Crew::get().add([job = ahead] {
        while (!job->ends && job->readsNext()) continue;
        --job->running;
    });
}
std::shared_ptr<const void> holdGroups() { return known().hold(); }

bool hasShapes(std::string_view group) { return findGroup(group) != nullptr; }
const Group& groupOf(std::string_view name) {
    static const Group none;
    if (const Group* const found = findGroup(name)) return *found;
    report({"no drawn picture ", name});
    return none;
}
ShapeBox frameOf(std::string_view layer) { return groupOf(layer).frame; }
std::vector<std::string> groupsOf(const std::string& place) { return placeGroups(place).names(); }
std::vector<PlacedGroup> putsOf(std::string_view group) {
    std::vector<PlacedGroup> all;
    for (const Shape& shape : groupOf(group).shapes)
        if (shape.put) all.push_back({shape.name, shape.place, shape.opacity, shape.put->moves});
    return all;
}

static void collectMoving(const Group& group, const Transform& place, float opacity, std::vector<PlacedGroup>& to) {
    for (const Shape& shape : group.shapes) {
        const Transform at = place * shape.place;
        if (shape.figure) to.push_back({"", at, opacity * shape.opacity, {Motion::Breathe}, shape.name});
        if (!shape.put) continue;
        if (shape.put->moves.way)
            to.push_back({shape.name, at, opacity * shape.opacity, shape.put->moves});
        else
            collectMoving(*shape.put, at, opacity * shape.opacity, to);
    }
}
std::vector<PlacedGroup> movingPartsOf(std::string_view group) {
    std::vector<PlacedGroup> all;
    collectMoving(groupOf(group), {}, 1, all);
    return all;
}

static void widenStill(ShapeBox& box, const Group& group, const Transform& place, const ShapeBox& within) {
    ShapeBox own{1e9f, 1e9f, -1e9f, -1e9f};
    if (group.own.right > group.own.left)
        for (const Point corner : {Point{group.own.left, group.own.top}, {group.own.right, group.own.bottom}}) {
            const Point at = place(corner);
            own = {std::min(own.left, at.x), std::min(own.top, at.y), std::max(own.right, at.x),
                   std::max(own.bottom, at.y)};
        }
    own = {std::max(own.left, within.left), std::max(own.top, within.top), std::min(own.right, within.right),
           std::min(own.bottom, within.bottom)};
    if (own.right > own.left && own.bottom > own.top)
        box = {std::min(box.left, own.left), std::min(box.top, own.top), std::max(box.right, own.right),
               std::max(box.bottom, own.bottom)};
    for (const Shape& shape : group.shapes)
        if (shape.put && !shape.put->moves.way) widenStill(box, *shape.put, place * shape.place, within);
}
ShapeBox stillBox(std::string_view group, const ShapeBox& within) {
    ShapeBox box{1e9f, 1e9f, -1e9f, -1e9f};
    widenStill(box, groupOf(group), {}, within);
    return box.right > box.left ? box : ShapeBox();
}
