#pragma once
#include "tables/source.h"

// Whether a building of the city is open, and how it shows that it is not.
struct Doorway {
    bool locked = false;  // for its red dot
    bool lockImage = false, level = false, grey = false;
    bool pale = false;  // marlo's lighter grey of the name
};
Doorway doorwayOf(const TAB_OpenShow&);

// Says why a tap on it opens nothing, and answers true; false where it opens.
bool refuseEntrance(const TAB_OpenShow&);
