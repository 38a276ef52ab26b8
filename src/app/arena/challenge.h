#pragma once
#include "proto/arena.h"

bool mayChallenge();                                     // for free or with a ticket; else says what is missing
void challengeInArena(const arena::Rodeo&, bool skips);  // the battle, or where he skips it at once its result
