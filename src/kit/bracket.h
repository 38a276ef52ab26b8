#pragma once
#include "cache/tournament.h"
#include "platform/widgets/node.h"

// A knock-out tree of up to three rounds, from the left to the right, in place of all that `area` held; the area has
// the style "bracket". A match that is `decided` shows its winner, lights his line and has a button that runs `look`.
// The matches are named "Panel_match_1" and so on, round by round.
using MatchTest = std::function<bool(const Match&)>;
void drawBracket(Node& area, const Rounds&, const MatchTest& decided, const std::function<void(const Match&)>& look);
