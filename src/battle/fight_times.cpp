#include "battle/fight_times.h"

#include <algorithm>

#include "tables/fight.h"
#include "tables/global_value.h"

static double playTime(const battle::Action& action, double speed) {
    const int64_t milliseconds = action.atype == skillAction  ? globalValue(SKILL_ACTION_MILLISECONDS)
                                 : action.atype == buffAction ? globalValue(BUFF_ACTION_MILLISECONDS)
                                                              : 0;
    return double(std::max<int64_t>(milliseconds, 0)) / speed / 1000;
}

double battleTime(const BattleTable& battle, double speed) {
    double seconds = 0;
    for (const battle::Round& round : battle.round)
        for (const battle::Action& action : round.action) seconds += playTime(action, speed);
    if (battle.fighttype == FIGHT_TYPE_1001 || battle.fighttype == FIGHT_TYPE_2000)
        seconds += double(globalValue(BACKGROUND_BATTLE_EXTRA));
    return seconds;
}

// Returns the start of the volley in which the time ended. If the time was enough for the whole battle, it returns the
// start of the last round.
BattlePosition positionAfter(const BattleTable& battle, BattlePosition at, double seconds, double speed) {
    at = {std::max<int64_t>(at.round, 1), std::max<int64_t>(at.volley, 1), 1};
    while (seconds > 0) {
        const battle::Round* round = roundOf(battle, at.round);
        if (!round) return {std::max<int64_t>(int64_t(battle.round.size()), 1), 1, 1};
        for (const battle::Action& action : round->action) {
            if (seconds <= 0) break;
            if (action.fireindex < at.volley) continue;
            seconds -= playTime(action, speed);
            at.volley = action.fireindex;
        }
        if (seconds > 0) at = {at.round + 1, 1, 1};
    }
    return at;
}
