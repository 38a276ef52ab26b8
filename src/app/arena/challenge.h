#pragma once
#include "proto/arena.h"

constexpr int64_t ATTACKS_TO_SKIP = 20;                  // from then on battles may be skipped
bool mayChallenge();                                     // for free or with a ticket; else says what is missing
void challengeInArena(const arena::Rodeo&, bool skips);  // plays the battle, or with `skips` shows its result
