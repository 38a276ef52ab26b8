#pragma once
#include <pugixml.hpp>
#include <string_view>

class Node;

// What lies around a window has one of these names.
inline constexpr const char* BACKDROPS[] = {"Panel_touch", "Panel_touth", "Panel_close_server"};
// A tap on what is called so closes its screen, unless the screen gives it another task.
inline constexpr const char* CLOSERS[] = {BACKDROPS[0],   BACKDROPS[1],   BACKDROPS[2],   "Button_back",
                                          "Button_close", "Button_Close", "Button_cancel"};

Node* backdropOf(Node& screen);  // null for most pages

// What the layout reader asks about an element, so that every window shows how it is closed.

bool hasStyle(pugi::xml_node element, std::string_view style);

// A tap beside this window closes it, and its layout has neither a button nor a line of its own that says so.
bool needsClosingHint(pugi::xml_node window);
