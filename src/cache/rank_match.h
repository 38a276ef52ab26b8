#pragma once
#include "proto/topcompetition.h"

// The pending rank match of the supreme competition. The title bar, which is always there, starts and plays it.
void startRankMatch();  // at once
void startDueMatch();   // every frame
void playRankMatch(const topcompetition::MSG_TOPCOMPETITION_CHALLENGE_RESP&);
