#pragma once
#include <pugixml.hpp>
#include <string_view>

// What the layout reader asks about an element, so that every window shows how it is closed.

bool hasStyle(pugi::xml_node element, std::string_view style);

// A tap beside this window closes it, and its layout has neither a button nor a line of its own that says so.
bool needsClosingHint(pugi::xml_node window);
