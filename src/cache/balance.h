#pragma once
#include "proto/player.h"

// The field of the player's record that holds a currency, by the id of its item. Null if it isn't in that record.
int64_t player::Player::*balanceOf(int64_t item);
