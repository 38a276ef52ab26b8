#pragma once
// What a file of rules begins with; practice/README.md tells how one is written.
#include <algorithm>

#include "practice/calendar.h"
#include "practice/world.h"
