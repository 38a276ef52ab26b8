#pragma once
#include <cstddef>
#include <cstdint>
#include <vector>

std::vector<uint8_t> clearPixels(size_t bytes);  // in the memory for pictures
