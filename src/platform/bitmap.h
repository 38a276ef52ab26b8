#pragma once
#include <cstdint>
#include <vector>

struct Bitmap {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;  // colours multiplied by alpha, rows from the top
};
