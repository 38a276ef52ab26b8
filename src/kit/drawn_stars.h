#pragma once
#include <cstdint>

#include "platform/bitmap.h"

// The stars of a hero or a thing in a row: 1 to 5 gold ones, 6 to 9 as 1 to 4 violet ones, from 10 a red one and the
// number.
Bitmap drawnStars(int64_t star, float density);
