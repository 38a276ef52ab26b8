#pragma once
#include <cstddef>
#include <cstdint>
#include <vector>

// Keeps the memory of large pictures for the next ones, since getting new memory takes as long as drawing the picture.
std::vector<uint8_t> clearPixels(size_t bytes);
void reusePixels(std::vector<uint8_t>&&);
bool hasRoomForPixels(size_t bytes);  // false: they would be freed, since enough unused memory is kept
