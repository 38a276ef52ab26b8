#pragma once
#include <string_view>

// True if a player's text is empty or consists of white space.
inline bool isBlank(std::string_view words) { return words.find_first_not_of(" \t\n\u3000") == std::string_view::npos; }
