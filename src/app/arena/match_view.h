#pragma once
#include "app/arena/variant.h"

// One match of a champion tournament in the screen's "Panel_compete": both boards, and the winner once he may be shown.
void drawCompete(Node& panel, const Variant&, const Match&);
// The odds of the match that the player can bet on, with the buttons for betting.
void drawInfo(Node& panel, const Variant&);
