// Functions that open with the player's level: each has a reward, once.
#include "frame/numbers.h"
#include "practice/world.h"
#include "tables/source.h"

namespace practice {

static const Handler claim([](World::Session& session, const player::MSG_PLAYER_OPEN_FUN_REQ& request,
                              player::MSG_PLAYER_OPEN_FUN_RESP& answer) {
    const auto function = g_tab<TAB_OpenSystem>(request.configid);
    player::Player& player = session.role->player;
    if (!function || g_isFinishByIndex(player.funid, function->id)) answer.returncode = ERR_INVALID_REQUEST;
    if (function->GradeNum > player.lv) answer.returncode = ERR_LEVEL;
    if (answer.returncode) return;
    player.funid |= int64_t(1) << (function->id - 1);
    session.role->changed();
    session.role->give(rollDrop(function->OpenReward, session.world.random));
});
}  // namespace practice
