// Sparring with another player, and the replays of all modes.
#include "practice/fight.h"
#include "practice/rules.h"
#include "proto/boss.h"
#include "proto/faction.h"
#include "proto/tower.h"
#include "proto/zone.h"
#include "tables/fight.h"

namespace practice {

static const Handler spar([](Session& session, const player::MSG_PLAYER_PLAY_REQ& request,
                             player::MSG_PLAYER_PLAY_RESP& answer) {
    answer.data =
        fight(session, FIGHT_TYPE_100, ownSide(session), playerSide(session, request.playerid, request.linetype)).data;
});

template <class Request, class Answer>
static Handler playBack() {
    return Handler([](Session& session, const Request& request, Answer& answer) {
        answer.data = replay(session, request.battleid);
    });
}

static const Handler replays[] = {
    playBack<player::MSG_PLAYER_PLAY_BACK_REQ, player::MSG_PLAYER_PLAY_BACK_RESP>(),
    playBack<boss::MSG_BOSS_PLAY_BACK_REQ, boss::MSG_BOSS_PLAY_BACK_RESP>(),
    playBack<faction::MSG_FACTION_LEVEL_PLAY_BACK_REQ, faction::MSG_FACTION_LEVEL_PLAY_BACK_RESP>(),
    playBack<tower::MSG_TOWER_PLAY_BACK_REQ, tower::MSG_TOWER_PLAY_BACK_RESP>(),
    playBack<zone::MSG_ZONE_BATTLE_PLAY_BACK_REQ, zone::MSG_ZONE_BATTLE_PLAY_BACK_RESP>(),
};
}  // namespace practice
