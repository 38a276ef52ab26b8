#pragma once
#include <memory>

#include "practice/packing.h"

class Store;

namespace practice {

using Writes = std::vector<std::pair<std::string, std::string>>;  // keys and bytes to write into the store

// Stored values of one role or one server, by key. Each value has its own entry in the store, so unknown keys of other
// versions stay there. `commit` writes all changes since the last `commit` or `takeBack`; `takeBack` undoes them.
class Ledger {
public:
    explicit Ledger(const Store* store = nullptr, std::string prefix = "")
        : _store(store), _prefix(std::move(prefix)) {}

    template <class T>
    T& at(const std::string& key) {  // the reference is valid as long as the ledger
        std::unique_ptr<Entry>& entry = _entries[key];
        if (!entry) {
            entry = std::make_unique<EntryOf<T>>();
            begin(*entry, key);
        }
        look(*entry);
        return static_cast<EntryOf<T>&>(*entry).value;
    }

    // For values that needn't stay in memory.
    std::string read(const std::string& key) const;
    void write(const std::string& key, std::string bytes);

    bool hasChanged();  // forgets which values were read but not changed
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
