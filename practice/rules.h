#pragma once
// Include this in every file of rules. practice/README.md explains how to write one.
#include <algorithm>

#include "practice/calendar.h"
#include "practice/world.h"
