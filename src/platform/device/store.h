#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Small texts that the device keeps, by key. They lie in the clear: no passwords, tokens or identity numbers.
// A damaged file is set aside (FILE.damaged), and the store goes on with what can still be read of it. While the disk
// is full, texts wait in memory; where the file may not be written, nothing is kept, but what it holds is there.
class Store {
public:
    explicit Store(std::string file = "");  // without a file everything is forgotten at the end: tests, tools
    ~Store();
    std::string get(std::string_view key) const;  // "" when there is none
    void set(std::string_view key, std::string_view text);
    void setAll(const std::vector<std::pair<std::string, std::string>>& texts);  // a crash leaves all or none

private:
    struct File;
    std::unique_ptr<File> _file;
};
extern std::unique_ptr<Store> store;  // the running one

// Texts may be missing from now on, or are not kept: for whoever tells the player.
enum class StoreFault : uint8_t { SetAside, Unusable, Full };
extern std::function<void(const std::string& file, StoreFault)> onStoreFault;
