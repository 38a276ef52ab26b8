#pragma once
#include <optional>

#include "platform/words.h"

// Calculating with colours, as the whole look does it.

std::optional<Color> hexColor(std::string_view digits);  // "FF9A80"
Color mix(Color from, Color to, float part);
// Above 0 the colour becomes lighter and warmer, below 0 darker: towards plum, yellows and oranges towards russet.
Color shade(Color, float by);

// The background of a text. Texts inherit it from the panel around them.
enum class Ground : uint8_t { Inherit, Paper, Night, Picture };

// Adjusts a text colour that comes from code, tables or players, so that it is readable on this background.
Color readable(Color chosen, Ground);
