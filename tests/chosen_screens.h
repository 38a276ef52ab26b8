#pragma once
#include "client.h"

// For tests of all screens, which are divided into parts that run in parallel. The environment variable SCREENS selects
// single screens:
//     SCREENS=UIMail,UIBagUse ./test Screens
inline std::vector<std::string> chosenScreens() {
    const char* const chosen = getenv("SCREENS");
    if (!chosen || !*chosen) return screenNames();
    const std::vector<std::string_view> names = splitText(chosen, ",");
    return {names.begin(), names.end()};
}

inline auto screenParts(size_t most) { return testing::Range<size_t>(0, std::min(most, chosenScreens().size())); }

inline std::vector<std::string> screensOf(size_t part, size_t most) {
    std::vector<std::string> own;
    const std::vector<std::string> all = chosenScreens();
    for (size_t i = part; i < all.size(); i += most) own.push_back(all[i]);
    return own;
}
