#pragma once
#include "platform/widgets/node.h"

// Animates the decoration of a layout: the widget of role "rays" turns, sparks fly around "sparks", and the lanterns
// "lantern.left" and "lantern.right" swing. A layout may lack any of them.
void celebrate(Node& layout);

// Opens UILevelUp if the player has gained a level since it was last shown.
void g_checkLevelUp();

void stamp(Node& word);  // the word shrinks into place, like a stamp
