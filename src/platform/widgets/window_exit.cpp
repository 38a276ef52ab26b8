#include "platform/widgets/window_exit.h"

#include <string>

#include "platform/device/files.h"

bool hasStyle(pugi::xml_node element, std::string_view style) {
    const std::string all = std::string(" ") + element.attribute("style").value() + " ";
    return all.find(" " + std::string(style) + " ") != all.npos;
}

static bool isNamed(pugi::xml_node element, std::string_view name) { return name == element.attribute("name").value(); }

static bool isOfOtherEdition(pugi::xml_node element) {
    const std::string_view edition = element.attribute("edition").value();
    return !edition.empty() && (edition == "marlo") != (folders.edition == "marlo");
}

static bool showsTheExit(pugi::xml_node element) {
    if (isOfOtherEdition(element)) return false;
    const std::string_view kind = element.name();
    for (const char* closer : CLOSERS)
        if (kind == "Button" && isNamed(element, closer) && !hasStyle(element, "danger")) return true;
    return (kind == "Button" && hasStyle(element, "close")) || (kind == "Text" && hasStyle(element, "hint"));
}

static bool closesAtATap(pugi::xml_node element) {
    for (const char* around : {"Panel_touch", "Panel_touth", "Panel_close_server"})
        if (isNamed(element, around)) return true;
    return false;
}

bool needsClosingHint(pugi::xml_node window) {
    const pugi::xml_node layout = window.root(), around = window.parent();
    const bool column = around.attribute("arrange").value() == std::string_view("column") || hasStyle(around, "column");
    if (column && window.next_sibling()) return false;  // the place below it is taken
    return layout.find_node(closesAtATap) && !layout.find_node(showsTheExit);
}
