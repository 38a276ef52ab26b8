#pragma once
#include <string>
#include <string_view>
#include <vector>

// Where a function was called, for its reports: give it a last parameter `SourcePlace = {}`.
struct SourcePlace {
    const char* file;
    int line;
    SourcePlace(const char* file = __builtin_FILE(), int line = __builtin_LINE()) : file(file), line(line) {}
    std::string text() const;  // "src/app/mail/UIMail.cpp:62"
};

// For what registers itself before main: registerOnce("SCREEN", "UIMail", place). A second one of that kind and name
// is reported with both places, and false.
bool registerOnce(std::string_view kind, std::string_view name, SourcePlace);
std::vector<std::string>& registeredTwice();  // those reports: no test listens yet when they are made
