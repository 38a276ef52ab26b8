#pragma once
#include <cstddef>

// Asks the system for all the memory behind a large block at once, in large pages where the system has them. Otherwise
// the system provides each small page when it is first touched, which takes longer than drawing a picture into the
// block.
void getMemory(void* block, size_t bytes);
