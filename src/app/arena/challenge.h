#pragma once
#include "proto/arena.h"

bool mayChallenge();                         // for free or with a ticket; else says what is missing
void challengeInArena(const arena::Rodeo&);  // UIArena takes the answer
