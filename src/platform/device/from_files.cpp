#include "platform/device/from_files.h"

#include <set>

namespace {
struct Registry {
    std::mutex mutex;
    std::set<KeptOfFiles*> all;
};
}  // namespace

static Registry& registry() {
    static Registry only;
    return only;
}

KeptOfFiles::KeptOfFiles() {
    const std::lock_guard lock(registry().mutex);
    registry().all.insert(this);
}

KeptOfFiles::~KeptOfFiles() {
    const std::lock_guard lock(registry().mutex);
    registry().all.erase(this);
}

void forgetFiles() {
    std::unique_lock lock(registry().mutex);
    const std::set<KeptOfFiles*> all = registry().all;
    lock.unlock();
    for (KeptOfFiles* const one : all) one->forget();
}
