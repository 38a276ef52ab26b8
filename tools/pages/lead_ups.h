#pragma once
#include <string_view>

class Client;

// Some screens are empty until the player has done something first: waited for the hour of a mode, sent the request of
// the previous screen, or finished a battle. This does it for the veteran. It returns false for most screens, which
// only need their SAMPLE.
bool leadUpTo(std::string_view screen, Client&);
// For an open overlay that is empty until something happens. This triggers it, so that the overlay shows something a
// second later.
void setOff(std::string_view screen, Client&);
