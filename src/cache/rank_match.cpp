#include "cache/rank_match.h"

#include "cache/FightCache.h"
#include "cache/TopCompetitionCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "tables/fight.h"

using namespace topcompetition;

void startRankMatch() {
    TopCompetitionCache->matchtime = 0;
    g_submit(MSG_TOPCOMPETITION_CHALLENGE_REQ{});
}

void startDueMatch() {
    if (TopCompetitionCache->matchtime && g_server_time >= TopCompetitionCache->matchStart()) startRankMatch();
}

void playRankMatch(const MSG_TOPCOMPETITION_CHALLENGE_RESP& answer) {
    if (std::exchange(TopCompetitionCache->leftOver, false)) return send(MSG_TOPCOMPETITION_INFO_REQ{});
    if (isSceneOpen(FIGHT_TYPE_13001)) return;
    for (const char* screen : {"UISureAgain", "UISupremeFightNow"}) g_closeDlgWithName(screen);
    const Rival rival = std::exchange(TopCompetitionCache->rival, {});
    playBattle(answer.data,
               {.type = FIGHT_TYPE_13001, .lineup = SUPREME_LINEUP, .rival = rival.actor.name, .award = answer.award});
}
