#pragma once
#include <cstddef>

// Gets the memory behind a large block at once, in large pages where the system has them. Left to the first touch of
// each small page that takes longer than drawing the picture that goes there.
void getMemory(void* block, size_t bytes);

// The block that is given next to whoever asks the C library for about as many bytes: a driver that draws without a
// graphics card. Other threads can get its memory until then. None where nobody has taken the one before.
char* blockAhead(size_t bytes);
void dropBlocksAhead();  // that nobody has taken
