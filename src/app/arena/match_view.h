#pragma once
#include "app/arena/variant.h"

// One match of a champion tournament in the screen's "Panel_compete": both boards, and the winner once he may be shown.
void drawCompete(Node& panel, const Variant&, const Match&);
// The odds below it, with the buttons that bet.
void drawInfo(Node& panel, const Variant&);
