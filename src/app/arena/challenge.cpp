#include "app/arena/challenge.h"

#include "cache/ArenaCache.h"
#include "cache/FightCache.h"
#include "cache/fight.h"
#include "cache/held.h"
#include "frame/submit.h"
#include "kit/items.h"
#include "tables/common.h"
#include "tables/fight.h"

bool mayChallenge() {
    if (ArenaCache->freeChallenges() > 0 || heldOf(ARENA_TICKET) > 0) return true;
    g_showItemNotEnough(ARENA_TICKET);
    return false;
}

void challengeInArena(const arena::Rodeo& rival, bool skips) {
    if (resumeBattle(FIGHT_TYPE_5000)) return;  // only one battle runs at a time, and its result comes first
    const auto fought = [skips](const arena::MSG_ARENA_RANK_CHALLENGE_RESP& answer) {
        const Fight fight{.type = FIGHT_TYPE_5000, .description = answer.data.def.name, .award = answer.award};
        if (skips)
            showResult(*battleOf(answer.data, fight), true);
        else
            playBattle(answer.data, fight);
    };
    if (g_submit(arena::MSG_ARENA_RANK_CHALLENGE_REQ{.playerid = rival.playerid}, fought,
                 {.alone = true, .costs = true}))
        ArenaCache->other = readPlayer(rival);
}
