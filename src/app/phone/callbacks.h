#pragma once
#include <string>
#include <string_view>

// Runs the callback `name` on the client's thread. The phone calls the client only through this function. Returns
// false, and does nothing, if this platform has no such callback.
bool phoneCallback(std::string_view name, const std::string& text = "");
