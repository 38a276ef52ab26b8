#pragma once
#include "platform/widgets/node.h"

// What lies behind the field: the picture of a fight ground; in the edition marlo the map of the player's chapter,
// which passes by.
void drawScenery(Node& layout, int64_t ground);

void drawChapterMap(Node& layout);                 // its pictures
void scrollChapterMap(Node& layout, bool moving);  // goes on from where it stands, or halts
