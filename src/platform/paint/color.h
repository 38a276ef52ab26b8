#pragma once
#include <optional>

#include "platform/words.h"

// Calculating with colours, as the whole look does it.

std::optional<Color> hexColor(std::string_view digits);  // "FF9A80"
Color mix(Color from, Color to, float part);
Color shade(Color, float by);  // above 0 towards warm light, below 0 towards plum (yellows and oranges: russet)

// What a text stands on. Texts inherit the ground of the panel around them.
enum class Ground : uint8_t { Inherit, Paper, Night, Picture };

// A text colour that code, tables or players chose, so that it can be read on its ground.
Color readable(Color chosen, Ground);
