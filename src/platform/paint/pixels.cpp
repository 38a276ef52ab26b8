#include "platform/paint/pixels.h"

#include <algorithm>
#include <memory>
#include <mutex>
#include <utility>

#include "platform/crew.h"
#include "platform/memory.h"

// In bytes: the smallest block that is kept for reuse, and all kept blocks together.
static constexpr size_t LEAST = 256 << 10, MOST = 12 << 20;
static std::mutex mutex;
static std::vector<std::vector<uint8_t>> unused;

static size_t unusedBytes() {
    size_t all = 0;
    for (const auto& one : unused) all += one.capacity();
    return all;
}

std::vector<uint8_t> clearPixels(size_t bytes) {
    const auto fits = [bytes](const std::vector<uint8_t>& one) {
        return one.capacity() >= bytes && one.capacity() / 2 <= bytes;
    };
    std::vector<uint8_t> pixels;
    {
        const std::lock_guard lock(mutex);
        if (const auto found = std::find_if(unused.begin(), unused.end(), fits); found != unused.end()) {
            pixels = std::move(*found);
            unused.erase(found);
        }
    }
    if (pixels.capacity() < bytes && bytes >= LEAST) {
        pixels.reserve(bytes);
        getMemory(pixels.data(), bytes);
    }
    pixels.assign(bytes, 0);
    return pixels;
}

void reusePixels(std::vector<uint8_t>&& pixels) {
    if (pixels.capacity() < LEAST || pixels.capacity() > MOST) return;
    const auto surplus = std::make_shared<std::vector<std::vector<uint8_t>>>();
    {
        const std::lock_guard lock(mutex);
        unused.push_back(std::move(pixels));
        for (; unusedBytes() > MOST; unused.erase(unused.begin())) surplus->push_back(std::move(unused.front()));
    }
    // Freeing memory takes time, and the caller has a frame to finish.
    if (!surplus->empty()) Crew::get().add([surplus] { surplus->clear(); });
}

bool hasRoomForPixels(size_t bytes) {
    const std::lock_guard lock(mutex);
    return bytes >= LEAST && unusedBytes() + bytes <= MOST;
}
