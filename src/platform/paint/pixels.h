#pragma once
#include <cstddef>
#include <cstdint>
#include <vector>

// Getting memory for a large picture takes as long as drawing it: what one has no more use for serves the next.
std::vector<uint8_t> clearPixels(size_t bytes);
void reusePixels(std::vector<uint8_t>&&);
bool hasRoomForPixels(size_t bytes);  // would they be kept beside all that is unused now?
