#include "platform/memory.h"

#include <cstdint>
#include <initializer_list>

#ifdef __linux__
#include <sys/mman.h>
#endif

void getMemory([[maybe_unused]] void* block, [[maybe_unused]] size_t bytes) {
#ifdef MADV_POPULATE_WRITE
    constexpr uintptr_t PAGE = 4096;
    const auto begin = reinterpret_cast<uintptr_t>(block) & ~(PAGE - 1);
    const size_t all = (reinterpret_cast<uintptr_t>(block) + bytes - begin + PAGE - 1) & ~(PAGE - 1);
    for (const int advice : {MADV_HUGEPAGE, MADV_POPULATE_WRITE}) madvise(reinterpret_cast<void*>(begin), all, advice);
#endif
}

#ifdef __GLIBC__
#include <malloc.h>
#include <unistd.h>

#include <cerrno>
#include <mutex>
#include <utility>

static constexpr size_t LARGE = 256 << 10;

[[maybe_unused]] static const bool heapPrepared = [] {
    // Pixels go back to the system when they are freed. Left in the heap they would tear holes that grow with every
    // screen. The heap itself keeps some room, or it would grow and shrink by what the driver needs for each frame.
    constexpr int ROOM = 40 << 20;
    mallopt(M_MMAP_THRESHOLD, LARGE);
    mallopt(M_TRIM_THRESHOLD, ROOM + (1 << 20));
    // It begins with that room in large pages: the first pictures would take as long to get memory as to be drawn.
    char* const begin = static_cast<char*>(sbrk(0));
    mallopt(M_TOP_PAD, ROOM);
    void* volatile more = malloc(mallinfo2().keepcost + 4096);
    free(more);
    mallopt(M_TOP_PAD, 128 << 10);
    return madvise(begin, size_t(static_cast<char*>(sbrk(0)) - begin), MADV_HUGEPAGE) == 0;
}();

static constexpr size_t LARGE_PAGE = 2 << 20;
static void useLargePages(char* block, size_t bytes) {
    constexpr size_t PAGE = 4096;
    madvise(block, (bytes + PAGE - 1) / PAGE * PAGE, MADV_HUGEPAGE);
}
static struct Ahead {
    char* block;
    size_t bytes;
} ahead[16];
static std::mutex aheadMutex;
static bool isTaken = true;

char* blockAhead(size_t bytes) {
    const std::lock_guard lock(aheadMutex);
    if (bytes < LARGE || !isTaken) return nullptr;
    for (Ahead& one : ahead) {
        if (one.block) continue;
        one = {static_cast<char*>(memalign(LARGE_PAGE, bytes)), bytes};
        if (one.block) useLargePages(one.block, bytes);
        return one.block;
    }
    return nullptr;
}
void dropBlocksAhead() {
    const std::lock_guard lock(aheadMutex);
    for (Ahead& one : ahead) {
        if (!one.block) continue;
        free(std::exchange(one.block, nullptr));
        isTaken = false;
    }
}
static void* takeAhead(size_t alignment, size_t bytes) {
    const std::lock_guard lock(aheadMutex);
    Ahead* best = nullptr;
    for (Ahead& one : ahead)
        if (one.block && one.bytes >= bytes && one.bytes <= bytes + bytes / 8 && (!best || one.bytes < best->bytes))
            best = &one;
    return best && alignment <= LARGE_PAGE ? std::exchange(best->block, nullptr) : nullptr;
}

// In place of the C library's own: a driver that draws without a graphics card takes the memory of its pictures here.
extern "C" int posix_memalign(void** into, size_t alignment, size_t bytes) noexcept {
    if (void* const ready = bytes >= LARGE ? takeAhead(alignment, bytes) : nullptr) {
        *into = ready;
        return 0;
    }
    void* const block = memalign(alignment, bytes);
    if (!block) return ENOMEM;
    if (bytes >= LARGE) getMemory(block, bytes);
    *into = block;
    return 0;
}
#else
char* blockAhead(size_t) { return nullptr; }
void dropBlocksAhead() {}
#endif
