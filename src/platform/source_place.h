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

// For objects that register themselves before main: registerOnce("SCREEN", "UIMail", place). If that kind and name are
// registered already, it reports both places and returns false.
bool registerOnce(std::string_view kind, std::string_view name, SourcePlace);
std::vector<std::string>& registeredTwice();  // the reports about duplicates; they are made before any test listens
