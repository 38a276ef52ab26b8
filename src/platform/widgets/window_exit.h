#pragma once
#include <pugixml.hpp>
#include <string_view>

class Node;

// The names of the area around a window.
inline constexpr const char* BACKDROPS[] = {"Panel_touch", "Panel_touth", "Panel_close_server"};
// A tap on a widget with one of these names closes its screen, unless the screen sets another handler.
inline constexpr const char* CLOSERS[] = {BACKDROPS[0],   BACKDROPS[1],   BACKDROPS[2],   "Button_back",
                                          "Button_close", "Button_Close", "Button_cancel"};

Node* backdropOf(Node& screen);  // the area around a window; most pages have none

// What the layout reader asks about an element, so that every window shows how it is closed.

bool hasStyle(pugi::xml_node element, std::string_view style);

// True if a tap beside this window closes it, but its layout has neither a close button nor a hint about that.
bool needsClosingHint(pugi::xml_node window);
