#pragma once
#include "practice/fight.h"
#include "proto/topcompetition.h"

// The common part of the supreme competition's tiers, peak and finals.
namespace practice {

struct SupremeSeason {
    int64_t season = 0;
    int64_t tier = 1, best = 1, score = 0, elite = 0, scoremark = 0;
    std::vector<int64_t> series;  // results of the promotion series: 1 won, 0 lost
    int64_t rival = 0, matchtime = 0, streak = 0;
    int64_t place = 0, bestPlace = 0, draws = 0;  // on the peak
    int64_t wins = 0, winmark = 0, rankingmark = 0, thumbsmark = 0;
    std::vector<topcompetition::Season> history;  // the last one is the running season's
    KEEP(season, tier, best, score, elite, scoremark, series, rival, matchtime, streak, place, bestPlace, draws, wins,
         winmark, rankingmark, thumbsmark, history)
};

SupremeSeason& supreme(Session&);  // the role's current season
// Enters the role for the finals of this season, unless it is. If they are over, it gets the rewards of its place.
void enterFinals(Session&, const SupremeSeason&);
int64_t bestTier(Session&, const Person&);

enum SupremePhase : int64_t { TiersEnd = 2, PeakPhase, FinalsPhase };  // rows of TAB_StageSeason
int64_t daysPast(Session&, SupremePhase);                              // negative before the phase, 0 during it
bool isInSupreme(Session&);                                            // role and world level are high enough
constexpr int64_t ERR_SUPREME_CLOSED = 4201, ERR_SUPREME_TRIES = 4202, ERR_SUPREME_UNDUE = 4203,
                  ERR_SUPREME_TAKEN = 4204;

// The computer player who holds a place, unless the role has it. These are the strongest two fifths of each server.
const Person& firstHolder(int64_t place);
topcompetition::Actor supremeActor(Session&, const Person&);
topcompetition::Legend legendOf(Session&, const Person&, int64_t season, int64_t rank);
}  // namespace practice
