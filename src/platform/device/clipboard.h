#pragma once
#include <functional>
#include <string>

// Puts a text on the desktop's clipboard and tells whether it is there. The window gives it; null without one.
inline std::function<bool(const std::string&)> copyToClipboard;
