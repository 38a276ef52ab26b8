#pragma once
#include <memory>

#include "practice/packing.h"

class Store;

namespace practice {

using Writes = std::vector<std::pair<std::string, std::string>>;  // for the store: key and bytes

// Values by key, of one role or one server. Each has its own place in the store, so that keys which this program does
// not know are left alone. What was looked at since the last `commit` or `takeBack` is written or restored by the next.
class Ledger {
public:
    explicit Ledger(const Store* store = nullptr, std::string prefix = "")
        : _store(store), _prefix(std::move(prefix)) {}

    template <class T>
    T& at(const std::string& key) {  // stays where it is as long as the ledger does
        std::unique_ptr<Entry>& entry = _entries[key];
        if (!entry) {
            entry = std::make_unique<EntryOf<T>>();
            begin(*entry, key);
        }
        look(*entry);
        return static_cast<EntryOf<T>&>(*entry).value;
    }
    // Bytes that are not worth keeping in memory.
    std::string read(const std::string& key) const;
    void write(const std::string& key, std::string bytes);

    bool hasChanged();  // keeps in mind only what has
    void commit(Writes&);
    void takeBack();

private:
    struct Entry {
        std::string key, stored;
        bool looked = false;
        virtual ~Entry() = default;
        virtual std::string pack() const = 0;
        virtual void restore() = 0;
    };
    template <class T>
    struct EntryOf : Entry {
        T value{};
        std::string pack() const override { return packing::pack(value); }
        void restore() override { value = packing::unpack<T>(stored); }
    };
    const Store* _store;
    std::string _prefix;
    std::map<std::string, std::unique_ptr<Entry>> _entries;
    std::vector<Entry*> _looked;
    std::map<std::string, std::string> _pending;

    void begin(Entry&, const std::string& key);
    void look(Entry&);
};
}  // namespace practice
