#include "platform/paint/shape_groups.h"

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <set>
#include <thread>
#include <tuple>
#include <utility>

#include "platform/crew.h"
#include "platform/device/files.h"
#include "platform/device/folder.h"
#include "platform/device/from_files.h"
#include "platform/paint/places.h"
#include "platform/paint/shape_xml.h"
#include "platform/xml.h"

namespace {
// The groups of one or more files, and the connections to the groups that they are composed of.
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
                readShape(file, shape, group);
                if (shape.name() == std::string_view("Put") && !group.shapes.back().figure)
                    _puts.push_back({&group, group.shapes.size() - 1, place, file.place(shape)});
            }
            for (const Shape& shape : group.shapes) widen(group.own, shape);
        }
    }

    // Finds the groups that are put into others. Call it when all files are read. Groups of the same file come first.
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

    // The other places whose groups are used here. Call it before `join`.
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

// Reads places on another thread while nothing else is to be done.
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

    bool readsNext() {  // reads one file; false when all are read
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

    // Waits only if this place is being read at the moment.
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
    std::string _now;  // the place that is being read
    size_t _bytes = 0;
};

// All groups that have been read.
struct KnownGroups {
    Groups shared;
    std::recursive_mutex reading;  // locked while a place is read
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

// A place's groups are read when the first of them is needed, on any thread.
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
    // Asking the system takes a while, so the answer is kept.
    static const bool alone = std::thread::hardware_concurrency() < 2;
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

std::vector<std::string> groupsOf(const std::string& place) { return placeGroups(place).names(); }
