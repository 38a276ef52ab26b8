#pragma once
#include "cache/tournament.h"
#include "platform/widgets/node.h"

// Draws a knock-out tree of up to three rounds, from left to right. It replaces the content of `area`, which needs the
// style "bracket". If a match is `decided`, it shows its winner and a button that calls `look`. The matches are named
// "Panel_match_1" and so on, round by round.
using MatchTest = std::function<bool(const Match&)>;
void drawBracket(Node& area, const Rounds&, const MatchTest& decided, const std::function<void(const Match&)>& look);
