#include "platform/theme.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "platform/xml.h"

namespace {
std::vector<std::string> split(std::string_view text, char at) {
    std::vector<std::string> parts;
    for (size_t begin = 0; begin <= text.size();) {
        const size_t end = std::min(text.find(at, begin), text.size());
        if (end > begin) parts.emplace_back(text.substr(begin, end - begin));
        begin = end + 1;
    }
    return parts;
}

std::optional<float> numberIn(std::string_view text) {
    if (text.empty() || text.size() > 12 || text.find_first_not_of("+-.0123456789") != text.npos) return {};
    char* end;
    const std::string digits(text);
    const float value = strtof(digits.c_str(), &end);
    if (*end || !std::isfinite(value) || std::fabs(value) > 10000) return {};
    return value;
}
}  // namespace

class Theme {
public:
    explicit Theme(const XmlFile& file) : _file(file) {
        for (const pugi::xml_node node : file.root().children()) {
            if (node.type() != pugi::node_element) continue;
            const std::string kind = node.name(), name = node.attribute("name").value();
            if (kind == "Colors")
                readColors(node);
            else if (kind == "Tone")
                readTone(node, name);
            else if (kind == "Box")
                readBox(node, name);
            else
                readStyle(node, kind, name);
        }
        for (const auto& [key, style] : _styles) check(style);
    }

    std::optional<Color> color(std::string_view text) const {
        const size_t at = text.find('@');
        const std::string_view name = text.substr(0, at);
        const auto known = _colors.find(name);
        std::optional<Color> found = known != _colors.end() ? std::optional(known->second) : hexColor(name);
        if (at != text.npos) {
            const auto percent = numberIn(text.substr(at + 1));
            if (!percent || *percent < 0 || *percent > 100) return {};
            if (found) found->a = uint8_t(std::lround(*percent * 2.55f));
        }
        return found;
    }

    Box box(std::string_view name, const Tone& tone) const {
        Box made;
        const auto known = _boxes.find(name);
        if (known == _boxes.end()) {
            report({"no box ", name});
            return made;
        }
        for (const Layer& layer : known->second) {
            made.push_back(layer.box);
            made.back().from = inked(layer.from, tone);
            made.back().to = inked(layer.to, tone);
        }
        return made;
    }

    const Look& look(std::string_view kind, std::string_view styles) {
        std::string key(kind);
        key.append(" ").append(styles);
        const auto made = _looks.find(key);
        return made != _looks.end() ? made->second : _looks.emplace(key, make(kind, styles)).first->second;
    }

private:
    struct Layer {
        BoxLayer box;
        std::string from, to;
    };
    struct Style {
        std::map<std::string, std::string, std::less<>> attributes;
        std::string place;
    };
    const XmlFile& _file;
    std::map<std::string, Color, std::less<>> _colors;
    std::map<std::string, std::map<std::string, Color>, std::less<>> _tones;
    std::map<std::string, std::vector<Layer>, std::less<>> _boxes;
    std::map<std::string, Style, std::less<>> _styles;  // "Button primary"
    std::map<std::string, Look, std::less<>> _looks;

    void readColors(pugi::xml_node node) {
        for (const pugi::xml_attribute attribute : node.attributes()) {
            if (const auto color = hexColor(attribute.value()))
                _colors[attribute.name()] = *color;
            else
                report({_file.place(node), ": no colour: ", attribute.name(), "=", attribute.value()});
        }
    }

    void readTone(pugi::xml_node node, const std::string& name) {
        for (const pugi::xml_attribute attribute : node.attributes()) {
            if (!strcmp(attribute.name(), "name")) continue;
            if (const auto known = color(attribute.value()))
                _tones[name][attribute.name()] = *known;
            else
                report({_file.place(node), ": no colour: ", attribute.name(), "=", attribute.value()});
        }
    }

    void readBox(pugi::xml_node node, const std::string& name) {
        for (const std::string& text : split(node.attribute("layers").value(), '|')) {
            Layer layer;
            if (readLayer(split(text, ' '), layer))
                _boxes[name].push_back(std::move(layer));
            else
                report({_file.place(node), ": no layer of a box: ", text});
        }
        if (!_boxes.count(name)) report({_file.place(node), ": a box without layers"});
    }

    static bool readLayer(std::vector<std::string> words, Layer& into) {
        if (!words.empty() && words[0] == "~") {
            into.box.soft = true;
            words.erase(words.begin());
        }
        std::vector<float> distances;  // the radius comes behind them and before the colours
        size_t at = 0;
        const auto isRadius = [](const std::string& word) {
            return word[0] == 'R' || word.find('/') != word.npos || (numberIn(word) && word.size() < 6);
        };
        while (at < words.size() && isRadius(words[at])) ++at;
        if ((at != 2 && at != 5) || at == words.size() || words.size() > at + 2) return false;
        for (size_t i = 0; i + 1 < at; ++i) {
            const auto distance = numberIn(words[i]);
            if (!distance) return false;
            distances.push_back(*distance);
        }
        distances.resize(4, distances[0]);
        BoxLayer& box = into.box;
        box.left = distances[0], box.top = distances[1], box.right = distances[2], box.bottom = distances[3];
        std::string radius = words[at - 1];
        if (radius[0] == 'R') {
            box.byHeight = true;
            radius = radius.size() > 1 ? radius.substr(1) : "0";
        }
        const std::vector<std::string> ends = split(radius, '/');
        if (ends.empty() || ends.size() > 2 || !numberIn(ends[0]) || !numberIn(ends.back())) return false;
        box.radiusTop = *numberIn(ends[0]), box.radiusBottom = *numberIn(ends.back());
        into.from = words[at], into.to = words.back();
        return true;
    }

    Color inked(const std::string& text, const Tone& tone) const {
        const std::string_view name = std::string_view(text).substr(0, text.find('@'));
        for (const auto& [own, color] : tone.colors)
            if (own == name) return color;
        if (const auto known = color(text)) return *known;
        if (text.size() > 1 && text[0] == 'q')
            if (const auto by = numberIn(std::string_view(text).substr(1)))
                return shade(tone.quality.value_or(Color{0x74, 0x74, 0x74}), *by / 100);
        return {0x74, 0x74, 0x74};
    }

    void readStyle(pugi::xml_node node, const std::string& kind, const std::string& name) {
        Style& style = _styles[kind + " " + name];
        style.place = _file.place(node);
        for (const pugi::xml_attribute attribute : node.attributes())
            if (strcmp(attribute.name(), "name")) style.attributes[attribute.name()] = attribute.value();
    }

    void check(const Style& style) const {
        for (const auto& [name, value] : style.attributes) {
            if ((name == "box" || name == "pressed" || name == "dull") && !_boxes.count(value))
                report({style.place, ": no box ", value});
            if (name == "tone" && !_tones.count(value)) report({style.place, ": no tone ", value});
            if (name == "color" && !color(value)) report({style.place, ": no colour ", value});
        }
    }

    Tone toneOf(std::string_view name) const {
        Tone tone;
        const auto known = _tones.find(name);
        if (known != _tones.end()) tone.colors.assign(known->second.begin(), known->second.end());
        return tone;
    }

    Look make(std::string_view kind, std::string_view styles) const {
        Look look;
        std::vector<std::string> names = split(styles, ' ');
        std::reverse(names.begin(), names.end());
        names.emplace_back();  // the kind's own
        for (const std::string& name : names) {
            const auto style = _styles.find(std::string(kind) + " " + name);
            if (style != _styles.end())
                look._attributes.insert(style->second.attributes.begin(), style->second.attributes.end());
            else
                report({name.empty() ? "no widget kind " : "no style ", kind, " ", name});
        }
        const std::string_view ground = look["ground"], tone = look["tone"];
        look.ground = ground == "paper"     ? Ground::Paper
                      : ground == "night"   ? Ground::Night
                      : ground == "picture" ? Ground::Picture
                                            : Ground::Inherit;
        const auto boxNamed = [&](const char* attribute, std::string_view inks) {
            return look[attribute].empty() ? Box{} : box(look[attribute], toneOf(inks));
        };
        look.box = boxNamed("box", tone);
        look.pressed = look["pressed"].empty() ? look.box : boxNamed("pressed", tone);
        look.dull = !look["dull"].empty() ? boxNamed("dull", tone) : !tone.empty() ? boxNamed("box", "off") : look.box;
        const auto colorIn = [&](std::string_view inks, std::string_view name) -> std::optional<Color> {
            for (const auto& [own, color] : toneOf(inks).colors)
                if (own == name) return color;
            return {};
        };
        look.label = colorIn(tone, "label"), look.labelShadow = colorIn(tone, "shadow");
        if (!tone.empty()) look.labelDull = colorIn("off", "label"), look.labelShadowDull = colorIn("off", "shadow");
        return look;
    }
};

static Theme& theme() {
    static const XmlFile file("res/theme.xml");
    static Theme read(file);
    return read;
}

std::string_view Look::operator[](std::string_view attribute) const {
    const auto found = _attributes.find(attribute);
    return found == _attributes.end() ? std::string_view() : std::string_view(found->second);
}

float Look::number(std::string_view attribute, float missing) const {
    return numberIn((*this)[attribute]).value_or(missing);
}

std::optional<Color> themeColor(std::string_view text) { return theme().color(text); }
Box themeBox(std::string_view name, const Tone& tone) { return theme().box(name, tone); }
const Look& lookOf(std::string_view kind, std::string_view styles) { return theme().look(kind, styles); }
