#pragma once
#include <cstdint>
#include <string_view>

#include "platform/paint/shapes.h"
#include "platform/words.h"

// The stars of a hero or a thing in a row: 1 to 5 gold ones, 6 to 9 as 1 to 4 violet ones, from 10 a red one and the
// number.
Drawing drawnStars(int64_t star, float density);
Drawing drawnBadge(std::u32string_view words, Color ground, float density);  // a disc with one or two letters
