#pragma once
#include "proto/zone.h"

class UIBase;

// Challenges a rival of the ladder and plays the battle. If no challenge is left, the player is first asked to buy one.
void challengeOnLadder(UIBase&, const zone::Actor& rival);
