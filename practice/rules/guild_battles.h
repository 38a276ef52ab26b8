#pragma once
#include "practice/fight.h"
#include "tables/attribute.h"

// What the guild's copy and its war share.
namespace practice {

// The role's side with so many levels of an attack bonus, a row of TAB_ExtraAttributes.
inline Side sideWithBonus(Session& session, int64_t lineuptype, int64_t bonus, int64_t levels) {
    constexpr int64_t WHOLE = 10000;
    const int64_t share = levels * int64_t(g_tab<TAB_ExtraAttributes>(bonus)->u_AddAtt[0][1]);
    Side side = ownSide(session, lineuptype);
    for (Combatant& fighter : side.fighters) fighter.attack += fighter.attack * share / WHOLE;
    return side;
}
void countWarWin(Session&, bool ofTheGuild);  // for the achievements
}  // namespace practice
