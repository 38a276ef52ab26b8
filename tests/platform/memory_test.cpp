#include "platform/memory.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <random>
#include <thread>
#include <vector>

#include "platform/paint/pixels.h"

static bool isAll(uint8_t color, const std::vector<uint8_t>& pixels) {
    return pixels[0] == color && memcmp(pixels.data(), pixels.data() + 1, pixels.size() - 1) == 0;
}

// Pictures of all sizes come and go on several threads, while the memory that none of them uses is given back.
TEST(MemoryForPictures, KeepsWhatIsInItAndClearsWhatIsNew) {
    const auto paint = [](uint8_t color) {
        std::mt19937 chance(color);
        std::vector<std::vector<uint8_t>> pictures;
        for (int i = 0; i < 60; i++) {
            std::vector<uint8_t> made = clearPixels((100 + chance() % 3000) << 10);
            ASSERT_TRUE(isAll(0, made));
            made.assign(made.size(), color);
            pictures.push_back(std::move(made));
            if (i % 7 == 0) dropUnusedMemory();
            if (const MemoryPart part = unreadyMemory(16 << 20); part.block) getMemory(part.block, part.bytes);
            if (pictures.size() < 6) continue;
            const size_t gone = chance() % pictures.size();
            ASSERT_TRUE(isAll(color, pictures[gone]));
            pictures.erase(pictures.begin() + ptrdiff_t(gone));
        }
    };
    std::vector<std::thread> all;
    for (uint8_t color = 1; color <= 4; color++) all.emplace_back(paint, color);
    for (std::thread& one : all) one.join();
}

TEST(MemoryForPictures, IsFreedAndGrowsAsAllMemoryDoes) {
    void* block = nullptr;
    ASSERT_EQ(posix_memalign(&block, 64, 1 << 20), 0);
    EXPECT_EQ(reinterpret_cast<uintptr_t>(block) % 64, 0u);
    static_cast<char*>(block)[(1 << 20) - 1] = 7;
    block = realloc(block, 3 << 20);
    ASSERT_TRUE(block);
    EXPECT_EQ(static_cast<char*>(block)[(1 << 20) - 1], 7);
    free(block);
}
