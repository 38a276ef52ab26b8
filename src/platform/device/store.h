#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Small texts that the device keeps, by key. They lie in the clear: no passwords, tokens or identity numbers.
// A damaged file is set aside and the store goes on empty.
class Store {
public:
    explicit Store(std::string file = "");  // without a file everything is forgotten at the end: tests, tools
    ~Store();
    std::string get(std::string_view key) const;  // "" when there is none
    void set(std::string_view key, std::string_view text);
    void setAll(const std::vector<std::pair<std::string, std::string>>& texts);  // a crash leaves all or none

private:
    struct File;
    std::unique_ptr<File> file;
};
extern std::unique_ptr<Store> store;  // the running one
