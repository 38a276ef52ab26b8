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

#ifdef __has_feature
#if __has_feature(address_sanitizer)
#define __SANITIZE_ADDRESS__
#endif
#endif

#if defined(__GLIBC__) && !defined(__SANITIZE_ADDRESS__) && UINTPTR_MAX > UINT32_MAX
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cerrno>
#include <cstring>
#include <map>
#include <mutex>
#include <new>

static constexpr size_t LARGE = 256 << 10;

[[maybe_unused]] static const bool heapPrepared = [] {
    // What is large goes back to the system when it is freed. Left in the heap it would tear holes that grow with every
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

namespace {
constexpr size_t PAGE = 4096, PART = 2 << 20;  // a part is one of the system's large pages
constexpr size_t PARTS = 512;                  // addresses alone cost nothing
constexpr size_t MOST_UNUSED = 24 << 20;       // bytes that are held ready

class PictureMemory {
public:
    PictureMemory() {
        void* const got = mmap(nullptr, (PARTS + 1) * PART, PROT_READ | PROT_WRITE,
                               MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
        if (got == MAP_FAILED) return;
        _begin = (reinterpret_cast<uintptr_t>(got) + PART - 1) / PART * PART;
        madvise(at(0), PARTS * PART, MADV_HUGEPAGE);
        _free[0] = PARTS * PART;
    }
    bool holds(const void* block) const { return reinterpret_cast<uintptr_t>(block) - _begin < PARTS * PART && _begin; }

    // Null when there is no room.
    void* take(size_t bytes) {
        bytes = (bytes + PAGE - 1) / PAGE * PAGE;
        bool ready = false;
        void* const block = find(bytes, ready);
        if (block && !ready) getMemory(block, bytes);
        return block;
    }
    void give(void* block) {
        const std::lock_guard lock(_mutex);
        const auto taken = _taken.find(reinterpret_cast<uintptr_t>(block) - _begin);
        if (taken == _taken.end()) return;
        size_t from = taken->first, bytes = taken->second;
        _taken.erase(taken);
        const auto next = _free.find(from + bytes);
        if (next != _free.end()) {
            bytes += next->second;
            _free.erase(next);
        }
        if (const auto after = _free.lower_bound(from); after != _free.begin())
            if (const auto before = std::prev(after); before->first + before->second == from) {
                from = before->first;
                bytes += before->second;
            }
        _free[from] = bytes;
        drop(MOST_UNUSED);
    }
    size_t sizeOf(void* block) {
        const std::lock_guard lock(_mutex);
        const auto taken = _taken.find(reinterpret_cast<uintptr_t>(block) - _begin);
        return taken == _taken.end() ? 0 : taken->second;
    }
    MemoryPart unreadyFor(size_t bytes) {
        const std::lock_guard lock(_mutex);
        if (readyParts() * PART >= std::min(bytes, MOST_UNUSED)) return {};
        MemoryPart found;
        eachUnusedPart([&](size_t part) {
            if (_ready[part]) return true;
            _ready[part] = true;
            found = {at(part * PART), PART};
            return false;
        });
        return found;
    }
    void dropAll() {
        const std::lock_guard lock(_mutex);
        drop(0);
    }

private:
    std::mutex _mutex;
    uintptr_t _begin = 0;
    std::map<size_t, size_t> _free, _taken;  // bytes, by where they begin
    std::array<bool, PARTS> _ready{};

    void* find(size_t bytes, bool& ready) {  // from where most of it is ready
        const std::lock_guard lock(_mutex);
        auto best = _free.end();
        size_t least = SIZE_MAX;
        for (auto one = _free.begin(); one != _free.end() && least > 0; ++one) {
            if (one->second < bytes) continue;
            const size_t missing = unready(one->first, bytes);
            if (missing >= least) continue;
            least = missing;
            best = one;
        }
        if (best == _free.end()) return nullptr;
        ready = least == 0;
        const auto [from, room] = *best;
        _free.erase(best);
        if (room > bytes) _free[from + bytes] = room - bytes;
        _taken[from] = bytes;
        for (size_t part = from / PART; part <= (from + bytes - 1) / PART; ++part) _ready[part] = true;
        return at(from);
    }
    void* at(size_t from) const { return reinterpret_cast<void*>(_begin + from); }
    size_t unready(size_t from, size_t bytes) const {
        return size_t(std::count(_ready.begin() + ptrdiff_t(from / PART),
                                 _ready.begin() + ptrdiff_t((from + bytes - 1) / PART + 1), false));
    }
    template <class Fn>
    void eachUnusedPart(Fn fn) const {  // until `fn` gives false
        for (const auto& [from, bytes] : _free)
            for (size_t part = (from + PART - 1) / PART; (part + 1) * PART <= from + bytes; ++part)
                if (!fn(part)) return;
    }
    size_t readyParts() const {
        size_t ready = 0;
        eachUnusedPart([&](size_t part) {
            ready += _ready[part];
            return true;
        });
        return ready;
    }
    void drop(size_t most) {
        size_t keep = most / PART;
        eachUnusedPart([&](size_t part) {
            if (!_ready[part]) return true;
            if (keep > 0) {
                --keep;
                return true;
            }
            madvise(at(part * PART), PART, MADV_DONTNEED);
            _ready[part] = false;
            return true;
        });
    }
};
std::atomic<PictureMemory*> memory = nullptr;  // is there until the last driver has ended
thread_local int forPictures = 0;

PictureMemory& pictureMemory() {
    static PictureMemory& made = *new PictureMemory;
    memory = &made;
    return made;
}
}  // namespace

ForPicture::ForPicture() { ++forPictures; }
ForPicture::~ForPicture() { --forPictures; }
MemoryPart unreadyMemory(size_t forBytes) { return pictureMemory().unreadyFor(forBytes); }
void dropUnusedMemory() { pictureMemory().dropAll(); }

// In place of the C library's own: a driver that draws without a graphics card takes the memory of its pictures here.
extern "C" int posix_memalign(void** into, size_t alignment, size_t bytes) noexcept {
    void* block = bytes >= LARGE && alignment <= PAGE ? pictureMemory().take(bytes) : nullptr;
    if (!block) block = memalign(alignment, bytes);
    if (!block) return ENOMEM;
    *into = block;
    return 0;
}
extern "C" void __libc_free(void*);
extern "C" void* __libc_realloc(void*, size_t);
extern "C" void free(void* block) noexcept {
    if (PictureMemory* const known = memory; known && known->holds(block))
        known->give(block);
    else
        __libc_free(block);
}
extern "C" void* realloc(void* block, size_t bytes) noexcept {
    PictureMemory* const known = memory;
    if (!known || !known->holds(block)) return __libc_realloc(block, bytes);
    void* const other = bytes > 0 ? malloc(bytes) : nullptr;
    if (other) memcpy(other, block, std::min(bytes, known->sizeOf(block)));
    if (other || bytes == 0) known->give(block);
    return other;
}
void* operator new(size_t bytes) {
    if (forPictures > 0 && bytes >= LARGE)
        if (void* const block = pictureMemory().take(bytes)) return block;
    for (;;) {
        if (void* const block = malloc(std::max<size_t>(bytes, 1))) return block;
        const std::new_handler handler = std::get_new_handler();
        if (!handler) throw std::bad_alloc();
        handler();
    }
}
void operator delete(void* block) noexcept { free(block); }
void operator delete(void* block, size_t) noexcept;  // which not every compiler calls
void operator delete(void* block, size_t) noexcept { free(block); }
#else
ForPicture::ForPicture() = default;
ForPicture::~ForPicture() = default;
MemoryPart unreadyMemory(size_t) { return {}; }
void dropUnusedMemory() {}
#endif
