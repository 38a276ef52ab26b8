#include <unistd.h>

#include <cstring>
#include <map>
#include <pugixml.hpp>

#include "platform/node.h"
#include "platform/theme.h"

// Reads a layout. An attribute that a widget lacks comes from its style, then from the style named after its kind.
class LayoutReader {
public:
    void read(Node& into, pugi::xml_node from) {
        const Look& look =
            lookOf(from == from.root().first_child() ? "Panel" : from.name(), from.attribute("style").value());
        const auto word = [&](const char* name) {
            const auto own = from.attribute(name);
            return own ? std::string(own.value()) : std::string(look[name]);
        };
        const auto number = [&](const char* name, float missing) {
            return from.attribute(name).as_float(look.number(name, missing));
        };
        const auto flag = [&](const char* name) { return word(name) == "true"; };
        into.name = from.attribute("name").value();
        into.place.width = number("width", -1), into.place.height = number("height", -1);
        into.place.x = number("x", 0), into.place.y = number("y", 0), into.place.grow = number("grow", 0);
        into.place.fill = flag("fill");
        const std::string align = word("align");
        into.place.alignX = strstr(align.c_str(), "left")    ? -1
                            : strstr(align.c_str(), "right") ? 1
                            : align.empty()                  ? 2
                                                             : 0;
        into.place.alignY = strstr(align.c_str(), "bottom") ? -1 : strstr(align.c_str(), "top") ? 1 : 0;
        const std::string arrange = word("arrange");
        into.arrange = arrange == "row"      ? Node::Arrange::Row
                       : arrange == "column" ? Node::Arrange::Column
                                             : Node::Arrange::Free;
        into.gap = number("gap", 0), into.padding = number("padding", 0), into.fontSize = number("size", 24);
        into.columns = int(number("columns", 1));
        into.wrap = flag("wrap"), into.touchable = flag("touch");
        into.picture = word("picture"), into.look = word("look"), into.label = word("label");
        into.centre = flag("centre"), into.across = flag("across");
        into._text = word("text");
        if (const std::string color = word("color"); color.size() == 6) {
            const long rgb = strtol(color.c_str(), nullptr, 16);
            into._color = {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb)};
        }
        into._visible = !flag("hidden");
        for (pugi::xml_node child : from.children()) {
            if (child.type() != pugi::node_element) continue;
            auto made = std::make_unique<Node>(child.name());
            read(*made, child);
            made->parent = &into;
            if (into.kind == "ListView")
                into._template = std::move(made);
            else
                into.children.push_back(std::move(made));
        }
    }
};

std::vector<std::string> layoutFolders;
void loadLayoutInto(Node& root, std::string_view path) {
    static LayoutReader reader;
    std::string file(path);
    if (const size_t dot = file.rfind(".csb"); dot != std::string::npos) file.replace(dot, 4, ".xml");
    for (const std::string& folder : layoutFolders)
        if (const std::string own = folder + file.substr(3); !access(own.c_str(), R_OK)) {
            file = own;
            break;
        }
    pugi::xml_document document;
    if (const auto result = document.load_file(file.c_str()); !result)
        return report({file, ":", long(result.offset), ": ", result.description()});
    const std::string name = root.name;
    reader.read(root, document.document_element());
    root.name = name;
}
std::unique_ptr<Node> widgetFrom(std::string_view layout) {
    static std::map<std::string, std::unique_ptr<Node>, std::less<>> read;
    auto known = read.find(layout);
    if (known == read.end()) {
        known = read.emplace(layout, std::make_unique<Node>()).first;
        loadLayoutInto(*known->second, layout);
    }
    return known->second->clone();
}
