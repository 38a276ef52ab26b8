#pragma once
#include <string>
#include <string_view>

// Runs the callback `name`. The phone calls the client only through this function, and must do so on the client's
// thread. Returns false, and does nothing, if this platform has no such callback.
bool phoneCallback(std::string_view name, const std::string& text = "");
