#pragma once
#include "proto/player.h"

// Where the player's record holds a currency, by the number of its item; null for whatever lies elsewhere.
int64_t player::Player::*balanceOf(int64_t item);
