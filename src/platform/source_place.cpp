#include "platform/source_place.h"

#include <map>

#include "platform/words.h"

std::string SourcePlace::text() const {
    std::string_view path = file;
    while (path.substr(0, 3) == "../") path.remove_prefix(3);  // as seen from the build folder
    return Words{path, ":", line}.text;
}

std::vector<std::string>& registeredTwice() {
    static std::vector<std::string> all;
    return all;
}

bool registerOnce(std::string_view kind, std::string_view name, SourcePlace place) {
    static std::map<std::string, SourcePlace> all;
    const auto [first, isNew] = all.emplace(Words{kind, " ", name}.text, place);
    if (isNew) return true;
    registeredTwice().push_back(
        Words{place.text(), ": a second ", first->first, ", the first is at ", first->second.text()}.text);
    report(registeredTwice().back());
    return false;
}
