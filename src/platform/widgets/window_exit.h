#pragma once
#include <pugixml.hpp>
#include <string_view>

// Whatever has one of these names closes its screen, unless the screen gives it another task.
inline constexpr const char* CLOSERS[] = {"Button_back", "Button_close", "Button_Close", "Button_cancel",
                                          "Panel_touch"};  // behind a popup

// What the layout reader asks about an element, so that every window shows how it is closed.

bool hasStyle(pugi::xml_node element, std::string_view style);

// A tap beside this window closes it, and its layout has neither a button nor a line of its own that says so.
bool needsClosingHint(pugi::xml_node window);
