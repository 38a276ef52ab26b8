#include "practice/ledger.h"

#include <algorithm>
#include <utility>

#include "platform/device/store.h"

namespace practice {

std::string Ledger::read(const std::string& key) const {
    if (const auto found = _pending.find(key); found != _pending.end()) return found->second;
    return _store ? _store->get(_prefix + key) : "";
}

void Ledger::write(const std::string& key, std::string bytes) { _pending[key] = std::move(bytes); }

void Ledger::begin(Entry& entry, const std::string& key) {
    entry.key = key;
    entry.stored = read(key);
    entry.restore();
}

void Ledger::look(Entry& entry) {
    if (!std::exchange(entry.looked, true)) _looked.push_back(&entry);
}

bool Ledger::hasChanged() {
    const auto isSame = [](Entry* entry) { return !(entry->looked = entry->pack() != entry->stored); };
    _looked.erase(std::remove_if(_looked.begin(), _looked.end(), isSame), _looked.end());
    return !_looked.empty();
}

void Ledger::commit(Writes& writes) {
    for (Entry* entry : std::exchange(_looked, {})) {
        entry->looked = false;
        std::string bytes = entry->pack();
        if (bytes != entry->stored) writes.emplace_back(_prefix + entry->key, entry->stored = std::move(bytes));
    }
    for (auto& [key, bytes] : _pending) writes.emplace_back(_prefix + key, std::move(bytes));
    _pending.clear();
}

void Ledger::takeBack() {
    for (Entry* entry : std::exchange(_looked, {})) {
        entry->looked = false;
        if (entry->pack() != entry->stored) entry->restore();
    }
    _pending.clear();
}
}  // namespace practice
