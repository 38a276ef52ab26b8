#pragma once
#include "practice/fight.h"
#include "tables/attribute.h"

// The common part of the guild copy and the guild war.
namespace practice {

// The role's side with an attack bonus: `bonus` is a row of TAB_ExtraAttributes, `levels` its level.
inline Side sideWithBonus(Session& session, int64_t lineuptype, int64_t bonus, int64_t levels) {
    constexpr int64_t WHOLE = 10000;
    const int64_t share = levels * int64_t(g_tab<TAB_ExtraAttributes>(bonus)->u_AddAtt[0][1]);
    Side side = ownSide(session, lineuptype);
    for (Combatant& fighter : side.fighters) fighter.attack += fighter.attack * share / WHOLE;
    return side;
}

void countWarWin(Session&, bool ofTheGuild);  // for the achievements
}  // namespace practice
