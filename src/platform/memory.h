#pragma once
#include <cstddef>

// Gets the memory behind a large block at once, in large pages where the system has them. Left to the first touch of
// each small page that takes longer than drawing the picture that goes there.
void getMemory(void* block, size_t bytes);
