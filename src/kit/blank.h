#pragma once
#include <string_view>

// Whether a player has typed nothing that others could read.
inline bool isBlank(std::string_view words) { return words.find_first_not_of(" \t\n\u3000") == std::string_view::npos; }
