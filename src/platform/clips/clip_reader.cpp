#include <algorithm>
#include <cmath>

#include "platform/clips/clip_model.h"
#include "platform/xml.h"

namespace {
constexpr size_t MOST_PARTS = 300, MOST_KEYS = 1000;

std::vector<std::string> split(std::string_view text, char at) {
    std::vector<std::string> all;
    for (size_t from = 0; from <= text.size();) {
        const size_t end = std::min(text.find(at, from), text.size());
        if (end > from) all.emplace_back(text.substr(from, end - from));
        from = end + 1;
    }
    return all;
}

class Reader {
public:
    Reader(const std::string& text, const std::string& name) : _file(name, text) {}

    std::shared_ptr<const ClipModel> read() {
        const pugi::xml_node root = _file.root();
        _model->unit = number(root, "unit", 1, .001f, 1000);
        for (const pugi::xml_node part : root.children("Part")) readPart(part);
        const auto rimmed = [](const ClipModel::Part& part) { return !part.bare && !part.layers.empty(); };
        _model->behind =
            size_t(std::find_if(_model->parts.begin(), _model->parts.end(), rimmed) - _model->parts.begin());
        for (const pugi::xml_node pose : root.children("Pose"))
            _model->poses.push_back({pose.attribute("name").value(), conditions(pose), moves(pose)});
        readSkins(root);
        for (const pugi::xml_node more : root.children("Skins"))
            readSkins(XmlFile::stored(more.attribute("file").value()).root());
        for (const pugi::xml_node anchor : root.children("Anchor"))
            _model->anchors[anchor.attribute("name").value()] = point(anchor, "x", "y", {});
        for (const pugi::xml_node clip : root.children("Clip")) readClip(clip);
        if (root && _model->clips.empty()) complain(root, "there is no Clip with a name");
        for (const pugi::xml_node part : root.children()) {
            constexpr std::string_view KINDS[] = {"Part", "Pose", "Skin", "Skins", "Anchor", "Clip"};
            if (std::find(std::begin(KINDS), std::end(KINDS), part.name()) == std::end(KINDS))
                complain(part, {"a model has no ", part.name()});
        }
        return _model;
    }

private:
    const XmlFile _file;
    const std::shared_ptr<ClipModel> _model = std::make_shared<ClipModel>();
    size_t _keys = 0;

    void complain(pugi::xml_node at, const Words& what) { report({_file.place(at), ": ", what}); }

    double value(pugi::xml_node at, const std::string& text, double missing, double least, double most) {
        char* end = nullptr;
        const double number = strtod(text.c_str(), &end);
        if (!text.empty() && !*end && std::isfinite(number)) return std::clamp(number, least, most);
        complain(at, {"no number: ", text});
        return missing;
    }

    double number(pugi::xml_node from, const char* name, double missing, double least = -10000, double most = 10000) {
        const pugi::xml_attribute given = from.attribute(name);
        return given ? value(from, given.value(), missing, least, most) : missing;
    }

    Point point(pugi::xml_node from, const char* x, const char* y, Point missing) {
        return {float(number(from, x, missing.x)), float(number(from, y, missing.y))};
    }

    void readSkins(pugi::xml_node from) {
        for (const pugi::xml_node skin : from.children("Skin")) {
            auto& values = _model->skins[skin.attribute("name").value()];
            for (const pugi::xml_attribute value : skin.attributes())
                if (std::string_view(value.name()) != "name") values.emplace_back(value.name(), value.value());
        }
    }

    ClipModel::Conditions conditions(pugi::xml_node from) {
        ClipModel::Conditions all;
        for (const std::string& one : split(from.attribute("for").value(), ' ')) {
            const size_t equals = one.find('=');
            if (equals == one.npos) {
                complain(from, {"trait=value,value is wanted, not ", one});
                continue;
            }
            all.push_back({one.substr(0, equals), split(std::string_view(one).substr(equals + 1), ',')});
            // An empty value matches models without that trait.
            if (all.back().values.empty()) all.back().values.emplace_back();
        }
        return all;
    }

    ClipModel::Layer layer(pugi::xml_node from, Point joint) {
        ClipModel::Layer layer;
        layer.shapes = from.attribute("shapes").value();
        layer.picture = from.attribute("picture").value();
        layer.at = point(from, "layerx", "layery", joint);
        layer.size = number(from, "layersize", 1, .001f, 100);
        layer.shade = number(from, "shade", 0, -1, 1);
        layer.opacity = number(from, "opacity", 1, 0, 1);
        layer.from = int(number(from, "from", 0, 0, 1000));
        layer.to = int(number(from, "to", 1000, 0, 1000));
        layer.cast = from.attribute("cast").value();
        return layer;
    }

    void readPart(pugi::xml_node from) {
        ClipModel::Part part;
        part.name = from.attribute("name").value();
        part.joint = point(from, "x", "y", {});
        part.turn = number(from, "turn", 0);
        part.size = number(from, "size", 1, -100, 100);
        part.late = number(from, "late", 0, 0, 10);
        part.steady = from.attribute("steady").as_bool();
        part.bare = from.attribute("bare").as_bool(!_file.root().attribute("rim").as_bool());
        part.conditions = conditions(from);
        if (const std::string parent = from.attribute("in").value(); !parent.empty()) {
            part.parent = int(partIndex(parent));
            if (size_t(part.parent) == _model->parts.size()) {
                complain(from, {"no part above is called ", parent});
                part.parent = -1;
            }
        }
        if (from.attribute("shapes") || from.attribute("picture")) part.layers.push_back(layer(from, part.joint));
        for (const pugi::xml_node one : from.children("Layer")) {
            part.layers.push_back(layer(one, part.joint));
            part.layers.back().conditions = conditions(one);
        }
        copies(from, part);
    }

    // One part, or several that stand around or beside each other and start one after another.
    void copies(pugi::xml_node from, const ClipModel::Part& part) {
        const int times = int(number(from, "times", 1, 1, 60));
        const float turn = number(from, "turns", 0), late = number(from, "lates", 0, 0, 10);
        const float dx = number(from, "xs", 0), dy = number(from, "ys", 0), vary = number(from, "vary", 0, 0, 1);
        const float stray = number(from, "stray", 0, 0, 10000);
        uint32_t chance = uint32_t(_model->parts.size()) * 7919 + 17;  // the same in every run
        const auto random = [&chance] {
            chance = chance * 1103515245 + 12345;
            return float(chance >> 16 & 1023) / 511.5f - 1;
        };
        for (int i = 0; i < times; ++i) {
            if (_model->parts.size() == MOST_PARTS) return complain(from, "too many parts");
            ClipModel::Part copy = part;
            const float x = float(i) * dx + random() * stray, y = float(i) * dy + random() * stray;
            copy.joint = {part.joint.x + x, part.joint.y + y};
            for (ClipModel::Layer& layer : copy.layers) layer.at = {layer.at.x + x, layer.at.y + y};
            copy.turn += float(i) * turn;
            copy.late += float(i) * late;
            copy.size *= 1 + vary * random();
            _model->parts.push_back(std::move(copy));
        }
    }

    size_t partIndex(std::string_view name) const {
        const auto found = std::find_if(_model->parts.begin(), _model->parts.end(),
                                        [name](const ClipModel::Part& part) { return part.name == name; });
        return size_t(found - _model->parts.begin());
    }

    // front="-52" turns a part to that angle, front="+-2" by it, front.y="-8" moves it.
    std::vector<ClipModel::Move> moves(pugi::xml_node from) {
        static const char* const names[] = {"x", "y", "turn", "wide", "high", "fade", "dark", "look"};
        std::vector<ClipModel::Move> all;
        for (const pugi::xml_attribute attribute : from.attributes()) {
            const std::string_view whole = attribute.name();
            if (whole == "name" || whole == "for" || whole == "at" || whole == "ease" || whole == "pose") continue;
            const size_t dot = std::min(whole.find('.'), whole.size());
            const std::string_view channel = dot < whole.size() ? whole.substr(dot + 1) : "turn";
            size_t index = 0;
            while (index < ClipModel::channels && channel != names[index]) ++index;
            const bool both = channel == "size";
            if (partIndex(whole.substr(0, dot)) == _model->parts.size() || (index == ClipModel::channels && !both)) {
                complain(from, {"no part to move: ", whole});
                continue;
            }
            const std::string given = attribute.value();
            const bool more = given[0] == '+';
            const auto to = float(value(from, given.substr(more), 0, -10000, 10000));
            for (size_t i = 0; i < _model->parts.size(); ++i) {
                if (_model->parts[i].name != whole.substr(0, dot)) continue;
                all.push_back({i, both ? ClipModel::Wide : ClipModel::Channel(index), to, more});
                if (both) all.push_back({i, ClipModel::High, to, more});
            }
        }
        return all;
    }

    void readClip(pugi::xml_node node) {
        ClipModel::Clip clip;
        clip.info.length = number(node, "length", 0, .01f, 600);
        if (clip.info.length <= 0) {
            complain(node, "a clip needs a length");
            clip.info.length = .01;
        }
        clip.info.loop = node.attribute("loop").as_bool();
        clip.frames = int(number(node, "frames", 0, 0, 60));
        clip.looped = node.attribute("looped").value();
        clip.ends = node.attribute("ends").value();
        clip.span = number(node, "span", clip.info.length, .01, 600);
        const auto events = split(node.attribute("events").value(), ' ');
        if (events.size() % 2) complain(node, "events are pairs of time and name");
        for (size_t i = 0; i + 1 < events.size(); i += 2) {
            const double at = value(node, events[i], 0, 0, clip.info.length);
            clip.info.events.push_back({at, events[i + 1]});
        }
        std::stable_sort(clip.info.events.begin(), clip.info.events.end(),
                         [](const ClipEvent& a, const ClipEvent& b) { return a.at < b.at; });
        for (const pugi::xml_node key : node.children("Key")) readKey(key, clip);
        std::stable_sort(clip.keys.begin(), clip.keys.end(),
                         [](const ClipModel::Key& a, const ClipModel::Key& b) { return a.at < b.at; });
        for (const std::string& name : split(node.attribute("name").value(), ' ')) {
            if (_model->first.empty()) _model->first = name;
            _model->clips[name] = clip;
        }
    }

    void readKey(pugi::xml_node from, ClipModel::Clip& into) {
        if (++_keys > MOST_KEYS) return complain(from, "too many keys");
        static const char* const eases[] = {"soft", "even", "in", "out", "over", "hold"};
        ClipModel::Key key;
        key.at = number(from, "at", 0, 0, into.span);
        key.pose = from.attribute("pose").value();
        key.conditions = conditions(from);
        key.moves = moves(from);
        const std::string_view ease = from.attribute("ease").as_string("soft");
        const auto found = std::find(std::begin(eases), std::end(eases), ease);
        if (found == std::end(eases))
            complain(from, {"no way to ease: ", ease});
        else
            key.ease = ClipModel::Ease(found - eases);
        if (!key.pose.empty() && std::none_of(_model->poses.begin(), _model->poses.end(),
                                              [&key](const ClipModel::Pose& pose) { return pose.name == key.pose; }))
            complain(from, {"no pose ", key.pose});
        into.keys.push_back(std::move(key));
    }
};
}  // namespace

std::shared_ptr<const ClipModel> ClipModel::read(const std::string& text, const std::string& file) {
    return Reader(text, file).read();
}
