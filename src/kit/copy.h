#pragma once
#include <string>

// Copies a text to the clipboard, and tells the player whether that worked.
void copyForPlayer(const std::string& text);
