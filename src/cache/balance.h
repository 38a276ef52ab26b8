#pragma once
#include "proto/player.h"

// Where the player's record holds a currency, by the number of its item; null for what lies in the bag.
int64_t player::Player::*balanceOf(int64_t item);
