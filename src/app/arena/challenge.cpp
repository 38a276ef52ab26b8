#include "app/arena/challenge.h"

#include "cache/ArenaCache.h"
#include "cache/ItemCache.h"
#include "frame/submit.h"
#include "kit/items.h"

bool mayChallenge() {
    if (ArenaCache->freeChallenges() > 0 || ItemCache->getItemCount(ARENA_TICKET) > 0) return true;
    g_showItemNotEnough(ARENA_TICKET);
    return false;
}

void challengeInArena(const arena::Rodeo& rival) {
    if (g_submit(arena::MSG_ARENA_RANK_CHALLENGE_REQ{rival.playerid})) ArenaCache->other = readPlayer(rival);
}
