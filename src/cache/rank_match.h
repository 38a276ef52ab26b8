#pragma once
#include "proto/topcompetition.h"

// The pending rank match of the supreme competition. The title bar starts and plays it, because it is always open.
void startRankMatch();  // starts it at once
void startDueMatch();   // starts it when its time has come; call every frame
void playRankMatch(const topcompetition::MSG_TOPCOMPETITION_CHALLENGE_RESP&);
