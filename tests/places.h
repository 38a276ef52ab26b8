#pragma once
#include "driver.h"

// Which screen covers which, found out by touching them.

// Returns "" if the screen can be seen and takes taps, else a text that names the screens over it.
std::string whatCovers(std::string_view screen);
bool reachesCity();  // the town itself, not the bar's button for it

bool isWayOut(const std::string& widget);  // by its name

// Taps buttons until the city can be reached: the city button of the main bar, else a back or close button, else an OK
// button. Returns false if it doesn't get there.
bool goToCity(Client&);

// The screen that a row of TAB_Source opens.
std::string goalOf(int64_t source);
