#pragma once
#include "platform/widgets/node.h"

// How a background tints the fighters: bright on the side that faces the enemy, dark at their backs.
struct FieldLight {
    Color ahead, behind;
};

FieldLight lightOn(Node& layout);  // no tint if the background comes from a file

// Draws the background of a battle: the picture of `ground`, a row of TAB_FightGround. In the marlo edition it is the
// map of the player's chapter, which scrolls past.
void drawScenery(Node& layout, int64_t ground);

void drawChapterMap(Node& layout);                 // sets the map's pictures
void scrollChapterMap(Node& layout, bool moving);  // starts it from where it stands, or stops it
