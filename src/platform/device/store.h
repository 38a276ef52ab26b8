#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Small texts that are saved on the device, by key. They aren't encrypted: never store passwords, tokens or identity
// numbers. A damaged file is renamed to FILE.damaged, and the store continues with all texts that can still be read.
// While the disk is full, new texts wait in memory. If the file can't be written at all, its texts can be read, but
// changes are lost.
class Store {
public:
    explicit Store(std::string file = "");  // without a file, texts last only for this run, as in tests and tools
    ~Store();
    std::string get(std::string_view key) const;  // "" when there is none
    void set(std::string_view key, std::string_view text);
    // After a crash, either all of them are saved or none.
    void setAll(const std::vector<std::pair<std::string, std::string>>& texts);

private:
    struct File;
    std::unique_ptr<File> _file;
};

extern std::unique_ptr<Store> store;  // the one in use

// Problems that the player should know about: texts may be missing, or won't be saved.
enum class StoreFault : uint8_t { SetAside, Unusable, Full };
extern std::function<void(const std::string& file, StoreFault)> onStoreFault;
