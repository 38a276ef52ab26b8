#pragma once
#include "driver.h"

// What lies over what, as a finger finds it.

// "" where the screen can be seen and takes taps; else what lies over it.
std::string whatCovers(std::string_view screen);
bool reachesCity();  // the town itself, not the bar's button for it

bool isWayOut(const std::string& widget);  // by its name

// Leaves everything by its buttons: the main bar's city button, else a way out of the top screen, else its consent.
// False, where the city can't be reached.
bool goToCity(Client&);

// What a row of TAB_Source or a button opens: the screen that a command names.
std::string goalOf(int64_t source);
