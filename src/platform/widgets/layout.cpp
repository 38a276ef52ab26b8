#include <algorithm>
#include <cstring>
#include <map>

#include "platform/device/files.h"
#include "platform/device/from_files.h"
#include "platform/paint/color.h"
#include "platform/widgets/attributes.h"
#include "platform/widgets/complaint.h"
#include "platform/widgets/node.h"
#include "platform/widgets/notch.h"
#include "platform/widgets/scroller.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/text_field.h"
#include "platform/widgets/theme.h"
#include "platform/widgets/timeline.h"
#include "platform/widgets/window_exit.h"

// Replaces each element that has the attribute `like` with a copy of the named element. Its own attributes override
// those of the copy, and its children follow those of the copy.
class Copies {
public:
    explicit Copies(const XmlFile& file, bool ofOthers = true) : _file(file), _ofOthers(ofOthers) { fill(file.root()); }

private:
    static constexpr size_t MOST = 20000;  // copies of copies can multiply
    const XmlFile& _file;
    const bool _ofOthers;  // false for a file that is itself only copied from: it may not refer to further files
    std::map<std::string, XmlFile> _others;
    size_t _copied = 0;

    void fill(pugi::xml_node parent) {
        for (pugi::xml_node child = parent.first_child(), next; child; child = next) {
            next = child.next_sibling();
            if (const std::string wanted = child.attribute("like").value(); !wanted.empty()) {
                const pugi::xml_node model = modelOf(child, wanted);
                child.remove_attribute("like");
                if (model) {
                    next = putIn(child, model);  // the copied element may itself have `like`
                    continue;
                }
            }
            fill(child);
        }
    }

    pugi::xml_node modelOf(pugi::xml_node from, const std::string& wanted) {
        const size_t colon = wanted.find(':');
        const std::string name = colon == wanted.npos ? wanted : wanted.substr(colon + 1);
        pugi::xml_node root = _file.root();
        if (colon != wanted.npos) root = _ofOthers ? fileOf(wanted.substr(0, colon)).root() : pugi::xml_node();
        const pugi::xml_node model = root.find_node([&](pugi::xml_node one) {
            return name == one.attribute("name").value() && isShownIn(one.attribute("edition").value());
        });
        for (pugi::xml_node around = from; around; around = around.parent())
            if (around == model) {
                report({_file.place(from), ": ", wanted, " holds itself"});
                return pugi::xml_node();
            }
        if (!model) report({_file.place(from), ": no widget ", wanted});
        _copied += sizeOf(model);
        if (_copied > MOST) {
            report({_file.place(from), ": too many widgets"});
            return pugi::xml_node();
        }
        return model;
    }

    const XmlFile& fileOf(const std::string& name) {
        const auto known = _others.find(name);
        if (known != _others.end()) return known->second;
        const XmlFile& file = _others.emplace(name, XmlFile::stored("res/ccs/" + name + ".xml")).first->second;
        Copies(file, false);
        return file;
    }

    static size_t sizeOf(pugi::xml_node node) {
        size_t size = 1;
        for (const pugi::xml_node child : node.children()) size += sizeOf(child);
        return size;
    }

    static pugi::xml_node putIn(pugi::xml_node from, pugi::xml_node model) {
        pugi::xml_node copy = from.parent().insert_copy_before(model, from);
        for (const pugi::xml_attribute own : from.attributes()) {
            copy.remove_attribute(own.name());
            copy.append_attribute(own.name()).set_value(own.value());
        }
        for (const pugi::xml_node child : from.children()) copy.append_copy(child);
        from.parent().remove_child(from);
        return copy;
    }
};

class LayoutReader {
public:
    explicit LayoutReader(const XmlFile& file) : _file(file) { Copies copies(file); }

    static std::string fileOf(const Node& node) {  // "" for a widget created by code
        const Node* at = &node;
        while (at && !at->_state.timelines) at = at->parent;
        return at ? at->_state.timelines->file : "";
    }

    static void keepFile(Node& part) {  // for parts that are copied out of their layout
        if (!part._state.timelines) part._state.timelines = std::make_shared<Timelines>(Timelines{{}, fileOf(part)});
    }

    std::unique_ptr<Node> read(pugi::xml_node from, int depth = 0) {
        const bool root = depth == 0;
        const auto kind = root ? Node::Kind::Panel : kindNamed(from.name());
        if (!kind) report({_file.place(from), ": no widget kind ", from.name()});
        auto made = std::make_unique<Node>(kind.value_or(Node::Kind::Panel));
        made->setStyle(knownStyles(from, made->kindName()));
        readLook(*made, from);
        const bool list = made->kind == Node::Kind::ListView;
        std::vector<std::unique_ptr<Node>> below;
        std::vector<Timeline> timelines;
        const auto readBelow = [&](pugi::xml_node child) {
            constexpr size_t MOST = 20000;  // cells within cells can multiply
            if (depth < 60 && _widgets++ < MOST)
                below.push_back(read(child, depth + 1));
            else
                report({_file.place(child), depth < 60 ? ": too many widgets" : ": too deep"});
        };
        for (const pugi::xml_node child : from.children()) {
            if (child.type() != pugi::node_element || !inEdition(child)) continue;
            if (root && !strcmp(child.name(), "Timeline"))
                timelines.emplace_back(_file, child);
            else
                readBelow(child);
        }
        if (const std::string cell = from.attribute("cell").value(); !cell.empty()) {
            const auto is = [&](pugi::xml_node one) { return cell == one.attribute("name").value() && inEdition(one); };
            const pugi::xml_node shared = _file.root().find_node(is);
            if (!shared) {
                report({_file.place(from), ": no cell ", cell});
            } else if (std::find(_cells.begin(), _cells.end(), shared) != _cells.end()) {
                report({_file.place(from), ": the cell ", cell, " holds itself"});
            } else {
                _cells.push_back(shared);
                readBelow(shared);
                _cells.pop_back();
            }
        }
        if (root) made->_state.timelines = std::make_shared<Timelines>(Timelines{std::move(timelines), _file.name()});
        if (hasStyle(from, "window")) addExit(from, *made, below);
        if (list && below.size() == 1)
            made->_scroller->sample = std::move(below[0]);
        else
            for (auto& child : below) {
                const int z = child->z();
                made->add(std::move(child), z);
            }
        return made;
    }

private:
    const XmlFile& _file;
    std::vector<pugi::xml_node> _cells;  // the cells that are being read, outermost first
    size_t _widgets = 0;

    bool inEdition(pugi::xml_node from) const { return inEdition(from, from.attribute("edition").value()); }

    bool inEdition(pugi::xml_node from, std::string_view edition) const {
        if (edition.empty() || edition == "standard" || edition == "marlo") return isShownIn(edition);
        report({_file.place(from), ": no edition ", edition});
        return true;
    }

    std::string knownStyles(pugi::xml_node from, std::string_view kind) const {
        std::string known;
        for (const std::string& style : words(from.attribute("style").value()))
            if (!isStyle(kind, style))
                report({_file.place(from), ": no style ", kind, " ", style});
            else if (inEdition(from, lookOf(kind, style)["edition"]))
                known += (known.empty() ? "" : " ") + style;
        return known;
    }

    // Moves a window's close button to its corner. If there is no such button, adds the text of its `hint` below the
    // window.
    void addExit(pugi::xml_node from, const Node& window, std::vector<std::unique_ptr<Node>>& below) {
        const auto isClose = [](const auto& child) { return child->look()["onCorner"] == "true"; };
        const std::string hint = from.attribute("hint").as_string(std::string(window.look()["hint"]).c_str());
        std::unique_ptr<Node> exit;
        if (const auto close = std::find_if(below.begin(), below.end(), isClose); close != below.end()) {
            exit = std::move(*close);
            below.erase(close);
            Arrangement& place = exit->_state.arrangement;
            place.alignX = place.alignY = 1;
            place.x = place.y = 10;
        } else if (!hint.empty() && needsClosingHint(from)) {
            exit = std::make_unique<Node>(Node::Kind::Text);
            exit->setStyle("hint").setText(hint).name = "closing_hint";
            Arrangement& place = exit->_state.arrangement;
            place.alignX = 0;
            place.alignY = -1;
            place.y = -60;
        } else {
            return;
        }
        below.emplace_back(std::make_unique<Node>())->setFill().add(std::move(exit));
    }

    void readLook(Node& into, pugi::xml_node from) {
        const Attributes given(
            _file, from,
            {"name",   "style",   "role",  "x",        "y",       "width",    "height",  "least",   "grow",
             "align",  "arrange", "gap",   "padding",  "wrap",    "fill",     "columns", "across",  "centre",
             "cell",   "size",    "color", "text",     "picture", "hint",     "label",   "most",    "secret",
             "hidden", "touch",   "clip",  "z",        "scale",   "rotation", "opacity", "percent", "checked",
             "line",   "edition", "empty", "shortest", "tallest", "notch"},
            &into.look());
        Node::State& state = into._state;
        into.name = from.attribute("name").value();
        state.role = given.word("role");
        state.label = given.word("label");
        state.text = given.word("text");
        state.picture = given.word("picture");
        if (from.attribute("size")) state.fontSize = given.number("size");
        if (from.attribute("color")) {
            state.color = themeColor(given.word("color"));
            if (!state.color) given.complain({"no colour ", given.word("color")});
        }
        state.lineHeight = given.number("line");
        state.visible = !given.flag("hidden");
        const pugi::xml_node before = from.previous_sibling();
        const bool afterBox = !strcmp(before.name(), "CheckBox") && !before.attribute("touch");
        state.touchable = given.flag("touch", state.touchable || (into.kind == Node::Kind::Text && afterBox));
        state.clips = given.flag("clip", state.clips);
        state.checked = given.flag("checked");
        state.z = int(given.number("z"));
        state.percent = given.number("percent", 100);
        const float scale = given.number("scale", 1);
        state.scale = {scale, scale};
        state.opacity = given.number("opacity", 1);
        state.rotation = given.number("rotation");
        if (into._field) {
            into._field->hint = given.word("hint");
            into._field->secret = given.flag("secret");
            into._field->most = int(given.number("most"));
        }
        if (into._scroller) {
            Scroller::Given& list = into._scroller->given;
            list = {given.number("shortest"), given.number("tallest", list.tallest) + moreRoom(from),
                    given.word("empty")};
        }
        readPlace(state.arrangement, given);
    }

    // On a taller screen the lists in windows may be higher.
    static float moreRoom(pugi::xml_node list) {
        constexpr float USUAL = 1280, PART = .75f;
        const Stage* const stage = Stage::current();
        const float more = stage ? std::max(0.f, stage->size().height - USUAL) * PART : 0;
        for (pugi::xml_node around = list.parent(); around && more > 0; around = around.parent())
            if (hasStyle(around, "window")) return more;
        return 0;
    }

    void readPlace(Arrangement& into, const Attributes& given) {
        into.width = given.number("width", -1);
        into.height = given.number("height", -1);
        into.leastWidth = given.number("least");
        into.x = given.number("x");
        into.y = given.number("y");
        into.grow = given.number("grow");
        into.fill = given.flag("fill");
        into.wrap = given.flag("wrap");
        into.gap = given.number("gap");
        into.across = given.flag("across");
        into.centre = given.flag("centre");
        into.columns = std::clamp(int(given.number("columns", 1)), 1, 100);
        readPadding(into, given);

        const std::string arrange = given.word("arrange");
        if (arrange == "row")
            into.direction = Arrangement::Row;
        else if (arrange == "column")
            into.direction = Arrangement::Column;
        else if (!arrange.empty() && arrange != "free")
            given.complain({"no arrangement ", arrange});
        else if (into.across)
            into.direction = Arrangement::Row;

        for (const std::string& side : words(given.word("align"))) {
            if (side == "left" || side == "right")
                into.alignX = side == "left" ? -1 : 1;
            else if (side == "bottom" || side == "top")
                into.alignY = side == "bottom" ? -1 : 1;
            else if (side == "center") {
                if (into.alignX == Arrangement::NONE) into.alignX = 0;
            } else
                given.complain({"no side ", side});
        }
        if (given.flag("notch")) keepClearOfNotch(into);
    }

    static void keepClearOfNotch(Arrangement& into) {
        if (into.alignY == 1 && !into.fill && into.y != 0) {
            into.y -= notchHeight;  // it hangs from the upper edge
            return;
        }
        into.top += notchHeight;
        if (into.height >= 0) into.height += notchHeight;
    }

    // As in CSS: one value for all sides; two for top and bottom, left and right; or four for top, right, bottom, left.
    static void readPadding(Arrangement& into, const Attributes& given) {
        std::vector<float> sides;
        for (const std::string& side : words(given.word("padding")))
            if (const auto size = numberIn(side)) sides.push_back(*size);
        if (sides.empty() && given.word("padding").empty()) return;
        if (sides.size() == 1) sides.resize(4, sides[0]);
        if (sides.size() == 2) sides = {sides[0], sides[1], sides[0], sides[1]};
        if (sides.size() != 4) return given.complain({"padding takes 1, 2 or 4 numbers: ", given.word("padding")});
        into.top = sides[0];
        into.right = sides[1];
        into.bottom = sides[2];
        into.left = sides[3];
    }

    static std::vector<std::string> words(const std::string& text) {
        std::vector<std::string> all;
        for (size_t begin = 0; (begin = text.find_first_not_of(' ', begin)) != text.npos;) {
            const size_t end = std::min(text.find(' ', begin), text.size());
            all.push_back(text.substr(begin, end - begin));
            begin = end;
        }
        return all;
    }
};

// Shown in place of a layout that is missing or broken. Widgets that the screen doesn't find in it aren't reported
// again.
static constexpr const char *NOTICE_FILE = "notice", *NOTICE = R"(<Layout>
  <Panel name="Panel_touch" style="backdrop"/>
  <Panel style="window untitled"><Text text="界面文件已损坏，请更新或重新安装游戏" wrap="true"/></Panel>
</Layout>)";

std::unique_ptr<Node> readLayout(const XmlFile& file) {
    if (file.root()) return LayoutReader(file).read(file.root());
    const XmlFile notice(NOTICE_FILE, NOTICE);
    return LayoutReader(notice).read(notice.root());
}

std::unique_ptr<Node> loadLayout(std::string_view path) {
    const std::string file = g_getdecode(path);
    if (file.empty()) report({path.substr(0, path.rfind('.')), ".xml is missing"});
    return readLayout(file.empty() ? XmlFile(NOTICE_FILE, NOTICE) : XmlFile(file));
}

static std::map<std::string, std::unique_ptr<Node>, std::less<>>& copied() {
    static FromFiles<std::map<std::string, std::unique_ptr<Node>, std::less<>>> all;
    return *all;
}

std::unique_ptr<Node> widgetFrom(std::string_view path, std::string_view part) {
    auto known = copied().find(path);
    if (known == copied().end()) known = copied().emplace(path, loadLayout(path)).first;
    Node& model = part.empty() ? *known->second : (*known->second)[part];
    LayoutReader::keepFile(model);
    auto made = model.clone();
    made->embedded = true;
    return made;
}

void dropLayouts() { copied().clear(); }

void complainOf(const Node& node, const Words& problem) {
    const Node* named = &node;
    const std::string path = LayoutReader::fileOf(node);
    if (path == NOTICE_FILE) return;
    while (named->name.empty() && named->parent) named = named->parent;
    const std::string text = path.empty() ? "" : contentOf(path);
    std::string place;
    if (!text.empty()) {
        const XmlFile file(path, text);
        const pugi::xml_node from =
            file.root().find_node([&](pugi::xml_node one) { return named->name == one.attribute("name").value(); });
        place = file.place(from ? from : file.root()) + ": ";
    }
    const bool nameless = named->name.empty() && problem.text[0] == ' ';
    report({place, named->name, problem.text.substr(nameless)});
}
