#pragma once
#include <string>
#include <string_view>

// The one way from the phone into the client, on the client's thread. False, and nothing happens, for a name that is
// no callback of this platform.
bool phoneCallback(std::string_view name, const std::string& text = "");
