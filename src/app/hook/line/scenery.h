#pragma once
#include "platform/widgets/node.h"

// What lies behind the field: the picture of a fight ground; in the edition marlo the map of the player's chapter,
// which passes by.
void drawScenery(Node& layout, int64_t ground);
