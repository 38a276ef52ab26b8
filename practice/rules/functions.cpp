// Functions that open with the player's level: each has a reward, once.
#include "frame/numbers.h"
#include "practice/rules.h"
#include "tables/source.h"

namespace practice {

static void markClaimed(Role& role, const TAB_OpenSystem& function) {
    role.player.funid |= int64_t(1) << (function.id - 1);
}

static const Handler claim([](Session& session, const player::MSG_PLAYER_OPEN_FUN_REQ& request,
                              player::MSG_PLAYER_OPEN_FUN_RESP&) {
    const auto function = g_tab<TAB_OpenSystem>(request.configid);
    require(function && !g_isFinishByIndex(session.role->player.funid, function->id));
    require(session.role->player.lv >= function->GradeNum, ERR_LEVEL);
    markClaimed(*session.role, *function);
    session.giveDrop(function->OpenReward);
});
static const On veteran(Veteran, [](Session& session) {
    for (const TAB_OpenSystem& function : g_tabSrc<TAB_OpenSystem>())
        if (function.GradeNum <= session.role->player.lv) markClaimed(*session.role, function);
});
}  // namespace practice
