#include "platform/paint/pixels.h"

#include "platform/memory.h"

std::vector<uint8_t> clearPixels(size_t bytes) {
    const ForPicture here;
    return std::vector<uint8_t>(bytes);
}
