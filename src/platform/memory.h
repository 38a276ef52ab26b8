#pragma once
#include <cstddef>

// Gets the memory behind a large block at once, in large pages where the system has them. Left to the first touch of
// each small page that takes longer than drawing the picture that goes there.
void getMemory(void* block, size_t bytes);

// Pictures, and the pages of a driver that draws without a graphics card, share some memory of their own: what one has
// no more use for serves the next, whatever its size. On other systems than Linux there is none.
class ForPicture {  // while one lives, its thread gets blocks of at least 256 KB from there
public:
    ForPicture();
    ~ForPicture();
    ForPicture(const ForPicture&) = delete;
};
// A part of the memory that is not ready yet for the next so many bytes: getMemory is to be called for it, on whatever
// thread. Null when there is none.
struct MemoryPart {
    void* block = nullptr;
    size_t bytes = 0;
};
MemoryPart unreadyMemory(size_t forBytes);
void dropUnusedMemory();  // gives back to the system what is held ready
