#pragma once
#include "proto/zone.h"

class UIBase;

// Challenges the ladder's rival and plays the battle. Where no challenge is left, the screen offers one first.
void challengeOnLadder(UIBase&, const zone::Actor& rival);
