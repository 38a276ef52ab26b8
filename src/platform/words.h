#pragma once
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>

using Fn = std::function<void()>;

struct Color {
    uint8_t r = 255, g = 255, b = 255, a = 255;
};

// In design units; y grows upwards.
struct Point {
    float x = 0, y = 0;
};

struct Size {
    float width = 0, height = 0;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;  // x, y: bottom left corner
};

// The argument of setters that take a text, a number, or several of them: setText("-"), setText(7), setText({held, "/",
// needed}).
struct Words {
    std::string text;
    Words(const char* text) : text(text) {}
    Words(std::string_view text) : text(text) {}
    Words(std::string text) : text(std::move(text)) {}
    Words(int number);
    Words(long number);
    Words(long long number);
    Words(size_t number);
    Words(std::initializer_list<Words>);
};

// Prints a line to the log, but each different line only once. Tests fail on every report.
void report(const Words& problem);
extern std::function<void(const std::string&)> onReport;
