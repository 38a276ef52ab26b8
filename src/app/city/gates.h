#pragma once
#include "tables/source.h"

// Whether a building of the city is open, and how it shows that it is not.
struct Doorway {
    bool locked = false;  // for its red dot
    bool lockImage = false, level = false, grey = false;
    bool pale = false;  // marlo's lighter grey of the name
};

Doorway doorwayOf(const TAB_OpenShow&);

// If a tap on the building can't open it, tells the player why and returns true.
bool refuseEntrance(const TAB_OpenShow&);
