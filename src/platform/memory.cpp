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

[[maybe_unused]] static const bool heapPrepared = [] {
    // Large blocks go back to the system when they are freed. Inside the heap they would leave gaps, and the heap would
    // grow with every screen. The heap itself keeps some spare room. Otherwise it would grow and shrink in every frame
    // by what the driver allocates.
    constexpr int LARGE = 256 << 10, ROOM = 40 << 20;
    mallopt(M_MMAP_THRESHOLD, LARGE);
    mallopt(M_TRIM_THRESHOLD, ROOM + (1 << 20));
    // Get that spare room now, in large pages. Without this the start takes a quarter longer.
    char* const begin = static_cast<char*>(sbrk(0));
    mallopt(M_TOP_PAD, ROOM);
    void* volatile more = malloc(mallinfo2().keepcost + 4096);
    free(more);
    mallopt(M_TOP_PAD, 128 << 10);
    return madvise(begin, size_t(static_cast<char*>(sbrk(0)) - begin), MADV_HUGEPAGE) == 0;
}();
#endif
