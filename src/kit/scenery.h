#pragma once
#include "platform/widgets/node.h"

// Between the two sides it is bright, and dusk lies at the fighters' backs: how a ground tints them.
struct FieldLight {
    Color ahead, behind;
};
FieldLight lightOn(Node& layout);  // by its scenery; a ground with a file of its own tints nobody

// What lies behind the field: the picture of a fight ground; in the edition marlo the map of the player's chapter,
// which passes by.
void drawScenery(Node& layout, int64_t ground);

void drawChapterMap(Node& layout);                 // its pictures
void scrollChapterMap(Node& layout, bool moving);  // goes on from where it stands, or halts
