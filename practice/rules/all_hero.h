#pragma once
#include "practice/world.h"
#include "proto/competition.h"

namespace practice {

// A role's season in the all-hero arena.
struct AllHeroSeason {
    static constexpr int64_t FIRST_SCORE = 1200;
    int64_t gmid = 0, score = FIRST_SCORE, scoremark = 0;
    int64_t unpaid = 0;                             // 1: it has fought, and the season's reward is still to be paid
    int64_t fights = 0, wins = 0, daytaskmark = 0;  // today's
    int64_t losses = 0, redspot = 0;                // losses in a row; 1: attacked since the records were last read
    competition::RivalInfo rival;
    int64_t matchtime = 0, resetcount = 0;
    std::vector<competition::LINEINFO> lines;
    KEEP(gmid, score, scoremark, unpaid, fights, wins, daytaskmark, losses, redspot, rival, matchtime, resetcount,
         lines)
};

AllHeroSeason& allHeroSeason(Session&);

// Lets a computer player challenge the role's teams, and tells the client.
void attackInAllHeroArena(Session&);
}  // namespace practice
