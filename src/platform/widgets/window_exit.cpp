#include "platform/widgets/window_exit.h"

#include <algorithm>
#include <string>

#include "platform/widgets/attributes.h"
#include "platform/widgets/node.h"

Node* backdropOf(Node& screen) {
    for (const char* name : BACKDROPS)
        if (Node* const backdrop = screen.find(name)) return backdrop;
    return nullptr;
}

bool hasStyle(pugi::xml_node element, std::string_view style) {
    const std::string all = std::string(" ") + element.attribute("style").value() + " ";
    return all.find(" " + std::string(style) + " ") != all.npos;
}

static bool isNamed(pugi::xml_node element, std::string_view name) { return name == element.attribute("name").value(); }

static bool showsTheExit(pugi::xml_node element) {
    if (!isShownIn(element.attribute("edition").value())) return false;
    const std::string_view kind = element.name();
    for (const char* closer : CLOSERS)
        if (kind == "Button" && isNamed(element, closer) && !hasStyle(element, "danger")) return true;
    return (kind == "Button" && hasStyle(element, "close")) || (kind == "Text" && hasStyle(element, "hint"));
}

static bool closesAtATap(pugi::xml_node element) {
    return std::any_of(std::begin(BACKDROPS), std::end(BACKDROPS),
                       [element](const char* name) { return isNamed(element, name); });
}

bool needsClosingHint(pugi::xml_node window) {
    const pugi::xml_node layout = window.root(), around = window.parent();
    const bool column = around.attribute("arrange").value() == std::string_view("column") || hasStyle(around, "column");
    if (column && window.next_sibling()) return false;  // another widget already stands below the window
    return layout.find_node(closesAtATap) && !layout.find_node(showsTheExit);
}
