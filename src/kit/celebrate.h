#pragma once
#include "platform/widgets/node.h"

// Brings the lights of a layout to life: the widget of role "rays" turns, sparks fly around that of role "sparks", and
// the lanterns of the roles "lantern.left" and "lantern.right" come down and swing. A layout may lack any of them.
void celebrate(Node& layout);

// Shows the levels that the player has gained since it last did.
void g_checkLevelUp();

void stamp(Node& word);  // the word drops into place, large at first
