#include "platform/widgets/theme.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <memory>
#include <set>

#include "platform/device/folder.h"
#include "platform/device/from_files.h"
#include "platform/widgets/attributes.h"
#include "platform/xml.h"

static std::vector<std::string> split(std::string_view text, char at) {
    std::vector<std::string> parts;
    for (size_t begin = 0; begin <= text.size();) {
        const size_t end = std::min(text.find(at, begin), text.size());
        if (end > begin) parts.emplace_back(text.substr(begin, end - begin));
        begin = end + 1;
    }
    return parts;
}

class Theme {
public:
    // After all files are read, since one may use the names of another.
    void check() const {
        if (!_whole) return;
        for (const auto& [name, layers] : _boxes)
            for (const Layer& layer : layers)
                for (const std::string& ink : std::set{layer.from, layer.to})
                    if (!color(ink) && !isSlot(ink)) report({layer.place, ": no colour: ", ink});
        for (const auto& [key, style] : _styles) check(style);
    }

    void read(const XmlFile& file) {
        _file = &file;
        _whole &= bool(file.root());
        for (const pugi::xml_node node : file.root().children()) {
            if (node.type() != pugi::node_element) continue;
            const std::string kind = node.name(), name = node.attribute("name").value();
            if (kind == "Colors")
                readColors(node);
            else if (!isFirst(node, kind + " " + name))
                continue;
            else if (kind == "Tone")
                readTone(node, name);
            else if (kind == "Box")
                readBox(node, name);
            else
                readStyle(node, kind, name);
        }
        _file = nullptr;
    }

    bool hasStyle(std::string_view kind, std::string_view name) const {
        return !_whole || _styles.count(std::string(kind).append(" ").append(name)) > 0;
    }

    std::optional<Color> color(std::string_view text) const {
        const size_t at = text.find('@');
        const std::string_view name = text.substr(0, at);
        const auto known = _colors.find(name);
        std::optional<Color> found = known != _colors.end() ? std::optional(known->second) : hexColor(name);
        if (!found && !_whole && !name.empty()) found = UNKNOWN;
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
            if (_whole) report({"no box ", name});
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
        auto made = _looks.find(key);
        if (made == _looks.end()) made = _looks.emplace(key, make(kind, styles)).first;
        for (const std::string& fault : made->second.faults) report(fault);
        return made->second.look;
    }

    std::vector<std::pair<std::string, std::string>> styles() const {
        std::vector<std::pair<std::string, std::string>> all;
        for (const auto& [key, style] : _styles) {
            const size_t space = key.find(' ');
            all.emplace_back(key.substr(0, space), key.substr(space + 1));
        }
        return all;
    }

private:
    struct Layer {
        BoxLayer box;
        std::string from, to, place;
    };

    struct Style {
        std::map<std::string, std::string, std::less<>> attributes;
        std::string place;
    };

    struct Made {
        Look look;
        std::vector<std::string> faults;  // reported at every use
    };

    static constexpr Color UNKNOWN{0x74, 0x74, 0x74};
    const XmlFile* _file = nullptr;  // while it is read
    // False when a file couldn't be read: unknown names may be defined there.
    bool _whole = true;
    std::map<std::string, std::string> _places;  // where each name is given: "Box card"
    std::map<std::string, Color, std::less<>> _colors;

    struct Inks {
        std::map<std::string, Color> colors;
        Ground ground = Ground::Inherit;  // the background for texts with a colour of their own
    };

    std::map<std::string, Inks, std::less<>> _tones;
    std::map<std::string, std::vector<Layer>, std::less<>> _boxes;
    std::map<std::string, Style, std::less<>> _styles;  // "Button primary"
    std::map<std::string, Made, std::less<>> _looks;

    bool isFirst(pugi::xml_node node, const std::string& what) {
        const auto [first, fresh] = _places.emplace(what, _file->place(node));
        if (!fresh) report({_file->place(node), ": a second ", what, ", the first is at ", first->second});
        return fresh;
    }

    void readColors(pugi::xml_node node) {
        for (const pugi::xml_attribute attribute : node.attributes()) {
            if (!isFirst(node, std::string("colour ") + attribute.name())) continue;
            if (const auto color = hexColor(attribute.value()))
                _colors[attribute.name()] = *color;
            else
                report({_file->place(node), ": no colour: ", attribute.name(), "=", attribute.value()});
        }
    }

    void readTone(pugi::xml_node node, const std::string& name) {
        Inks& tone = _tones[name];
        tone.ground = groundNamed(node.attribute("ground").value());
        for (const pugi::xml_attribute attribute : node.attributes()) {
            if (!strcmp(attribute.name(), "name") || !strcmp(attribute.name(), "ground")) continue;
            if (const auto known = color(attribute.value()))
                tone.colors[attribute.name()] = *known;
            else
                report({_file->place(node), ": no colour: ", attribute.name(), "=", attribute.value()});
        }
    }

    void readBox(pugi::xml_node node, const std::string& name) {
        for (const std::string& text : split(node.attribute("layers").value(), '|')) {
            Layer layer;
            layer.place = _file->place(node);
            if (readLayer(split(text, ' '), layer))
                _boxes[name].push_back(std::move(layer));
            else
                report({layer.place, ": no layer of a box: ", text});
        }
        if (!_boxes.count(name)) report({_file->place(node), ": a box without layers"});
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
        box.left = distances[0];
        box.top = distances[1];
        box.right = distances[2];
        box.bottom = distances[3];
        std::string radius = words[at - 1];
        if (radius[0] == 'R') {
            box.byHeight = true;
            radius = radius.size() > 1 ? radius.substr(1) : "0";
        }
        const std::vector<std::string> ends = split(radius, '/');
        if (ends.empty() || ends.size() > 2 || !numberIn(ends[0]) || !numberIn(ends.back())) return false;
        box.radiusTop = *numberIn(ends[0]);
        box.radiusBottom = *numberIn(ends.back());
        into.from = words[at];
        into.to = words.back();
        return true;
    }

    Color inked(const std::string& text, const Tone& tone) const {
        const std::string_view name = std::string_view(text).substr(0, text.find('@'));
        for (const auto& [own, color] : tone)
            if (own == name) return color;
        return color(text).value_or(UNKNOWN);
    }

    bool isSlot(const std::string& ink) const {  // a name like "light", which each tone replaces with its own colour
        return std::any_of(_tones.begin(), _tones.end(),
                           [&ink](const auto& tone) { return tone.second.colors.count(ink) > 0; });
    }

    void readStyle(pugi::xml_node node, const std::string& kind, const std::string& name) {
        Style& style = _styles[kind + " " + name];
        style.place = _file->place(node);
        for (const pugi::xml_attribute attribute : node.attributes())
            if (strcmp(attribute.name(), "name")) style.attributes[attribute.name()] = attribute.value();
    }

    void check(const Style& style) const {
        for (const auto& [name, value] : style.attributes) {
            if (value.empty()) continue;
            if ((name == "box" || name == "pressed" || name == "dull" || name == "on" || name == "bar" ||
                 name == "more") &&
                !_boxes.count(value))
                report({style.place, ": no box ", value});
            if (name == "tone" && !_tones.count(value)) report({style.place, ": no tone ", value});
            if (name == "color" && !color(value)) report({style.place, ": no colour ", value});
        }
    }

    Tone toneOf(std::string_view name) const {
        Tone tone;
        const auto known = _tones.find(name);
        if (known != _tones.end()) tone.assign(known->second.colors.begin(), known->second.colors.end());
        return tone;
    }

    static Ground groundNamed(std::string_view name) {
        return name == "paper"     ? Ground::Paper
               : name == "night"   ? Ground::Night
               : name == "picture" ? Ground::Picture
                                   : Ground::Inherit;
    }

    std::optional<LabelLook> labelOf(std::string_view tone) const {
        const auto known = _tones.find(tone);
        if (known == _tones.end() || !known->second.colors.count("label")) return {};
        LabelLook label{known->second.ground, {}};
        label.text.color = known->second.colors.at("label");
        const auto shadow = known->second.colors.find("shadow");
        if (shadow != known->second.colors.end()) label.text.shadow = shadow->second;
        return label;
    }

    Made make(std::string_view kind, std::string_view styles) const {
        Made made;
        Look& look = made.look;
        std::vector<std::string> names = split(styles, ' ');
        std::reverse(names.begin(), names.end());
        names.emplace_back();  // the kind's default style
        for (const std::string& name : names) {
            const auto style = _styles.find(std::string(kind) + " " + name);
            if (style != _styles.end())
                look._attributes.insert(style->second.attributes.begin(), style->second.attributes.end());
            else if (_whole)
                made.faults.push_back(Words{name.empty() ? "no widget kind " : "no style ", kind, " ", name}.text);
        }
        const auto choice = [&](const char* attribute, std::initializer_list<const char*> names) {
            const std::string_view value = look[attribute];
            return std::max<ptrdiff_t>(0, std::find(names.begin(), names.end(), value) - names.begin()) %
                   ptrdiff_t(names.size());
        };
        look.ground = groundNamed(look["ground"]);
        look.shape = Look::Shape(choice("shape", {"", "words", "ribbon", "toast"}));
        look.fit = Look::Fit(choice("fit", {"", "cover", "stretch"}));
        look.front = look["front"] == "true";
        look.fitted = look.number("fitted");
        look.overhead = look["overhead"] == "true";
        look.heads = int(look.number("heads"));
        look.sink = look.number("sink");
        look.corner = look["corner"];
        look.tail = int(choice("tail", {"", "right", "left"}));
        if (look.tail == 2) look.tail = -1;
        look.ribbonWidth = look.number("ribbonWidth", 260);
        look.ribbonHeight = look.number("ribbonHeight");
        std::vector<float> inset;  // as in layouts: one for all sides, or four from the top
        for (const std::string& side : split(look["inset"], ' ')) inset.push_back(numberIn(side).value_or(0));
        if (inset.size() == 4)
            look.inset = {inset[0], inset[1], inset[2], inset[3]};
        else if (!inset.empty())
            look.inset = {inset[0], inset[0], inset[0], inset[0]};

        const std::string_view tone = look["tone"], dull = look["dullTone"].empty() ? "off" : look["dullTone"];
        const auto boxNamed = [&](const char* attribute, std::string_view inks) {
            return look[attribute].empty() ? Box{} : box(look[attribute], toneOf(inks));
        };
        look.box = boxNamed("box", tone);
        look.pressed = look["pressed"].empty() ? look.box : boxNamed("pressed", tone);
        look.dull = look["dull"].empty() ? boxNamed("box", dull) : boxNamed("dull", dull);
        look.checked = boxNamed("on", tone);
        look.bar = boxNamed("bar", tone);
        look.more = boxNamed("more", tone);

        look.font = {look.number("size", 24), look["bold"] == "true", look["italic"] == "true", look.number("spacing")};
        look.pairSpacing = look.number("pairSpacing", look.font.spacing);
        look.colored = !look["color"].empty();
        const auto ink = [&](const char* attribute) { return color(look[attribute]).value_or(Color{0, 0, 0, 0}); };
        look.text.color = color(look["color"]).value_or(Color());
        look.text.bottom = ink("bottom");
        look.text.outline = ink("outline");
        look.text.shadow = ink("shadow");
        look.text.outlineWidth = look.number("outlineWidth", 3);
        if (!tone.empty()) {
            look.label = labelOf(tone);
            look.dulled = labelOf(dull);
        }
        return made;
    }
};

static Theme* fresh() {  // never destroyed, since widgets keep pointers to its looks
    static std::vector<std::unique_ptr<Theme>> all;
    return all.emplace_back(std::make_unique<Theme>()).get();
}

static Theme*& current() {
    static FromFiles<Theme*> now([] {
        Theme* const theme = fresh();
        theme->read(XmlFile::stored("res/theme.xml"));
        for (const std::string& file : filesIn("res/theme", ".xml")) theme->read(XmlFile(file));
        theme->check();
        return theme;
    });
    return *now;
}

void useTheme(const XmlFile& file) {
    Theme* const theme = current() = fresh();
    theme->read(file);
    theme->check();
}

static Theme& theme() { return *current(); }

std::string_view Look::operator[](std::string_view attribute) const {
    const auto found = _attributes.find(attribute);
    return found == _attributes.end() ? std::string_view() : std::string_view(found->second);
}

float Look::number(std::string_view attribute, float missing) const {
    return numberIn((*this)[attribute]).value_or(missing);
}

std::vector<std::pair<std::string, std::string>> themeStyles() { return theme().styles(); }
bool isStyle(std::string_view kind, std::string_view name) { return theme().hasStyle(kind, name); }
std::optional<Color> themeColor(std::string_view text) { return theme().color(text); }
Box themeBox(std::string_view name) { return theme().box(name, {}); }
const Look& lookOf(std::string_view kind, std::string_view styles) { return theme().look(kind, styles); }
