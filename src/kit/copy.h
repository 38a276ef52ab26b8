#pragma once
#include <string>

// Puts a text on the clipboard, and tells the player whether it is there.
void copyForPlayer(const std::string& text);
