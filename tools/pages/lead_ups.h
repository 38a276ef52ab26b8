#pragma once
#include <string_view>

class Client;

// Plays what the veteran has to go through before this screen has something to show: the hour of its mode, the request
// that its opener sends, the battle whose end it tells. False for most: they need nothing but their SAMPLE.
bool leadUpTo(std::string_view screen, Client&);
// For an open overlay that is blank until something happens: lets that happen, so that it shows a second later.
void setOff(std::string_view screen, Client&);
