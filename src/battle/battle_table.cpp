#include "battle/battle_table.h"

#include <algorithm>

#include "platform/words.h"
#include "tables/artifact.h"
#include "tables/fight.h"
#include "tables/hearten.h"
#include "tables/hero.h"
#include "tables/island.h"
#include "tables/monster.h"
#include "tables/skill.h"

// Drops warriors beyond a limit for each place. Only a few can share a place, as a dead fighter and its reinforcement
// do.
static void dropCrowds(std::vector<battle::WarriorInfo>& warriors) {
    constexpr int MOST = 8;
    int count[PLACES + 1] = {};
    const auto tooMany = [&](const battle::WarriorInfo& one) {
        return ++count[isPlace(one.position) ? one.position : 0] > MOST;
    };
    warriors.erase(std::remove_if(warriors.begin(), warriors.end(), tooMany), warriors.end());
}

// --- ids in a record that have no row -------------------------------------------------------------------------------
static bool isInTables(const battle::WarriorInfo& warrior) {
    switch (warrior.wtype) {
        case monsterType:
            return !!g_tab<TAB_Monster>(warrior.configid);
        case artifactType:
            return !!g_tab<TAB_Artifact>(warrior.configid);
        case supporterType:
            return !!g_tab<TAB_Hearten>(warrior.configid);
        default:
            return !!g_tab<TAB_Hero>(warrior.configid);
    }
}

// These ids aren't shown. The log tells them to the developer of the server.
static void reportUnknown(const BattleTable& battle) {
    const auto tell = [&](const Words& what) { report({"battle on ground ", battle.goundid, ": ", what}); };
    const auto isMythic = [&](const TAB_MythBoss& boss) { return boss.FightGround == battle.goundid; };
    if (battle.goundid && !g_tab<TAB_FightGround>(battle.goundid) &&
        g_tabSrc<TAB_MythBoss>(isMythic).empty())  // their grounds need no row
        tell("the ground has no row in TAB_FightGround");
    for (const battle::Round& round : battle.round) {
        for (const battle::WarriorInfo& warrior : round.warrior)
            if (!isInTables(warrior)) tell({"warrior ", warrior.configid, " of wtype ", warrior.wtype, " has no row"});
        for (const battle::Action& action : round.action) {
            if (!isKnown(action)) tell({"no action has the atype ", action.atype});
            const bool shown = action.atype == skillAction && action.configid && !action.byeffectid;
            if (shown && !g_tab<TAB_Effect>(action.configid))
                tell({"effect ", action.configid, " has no row in TAB_Effect"});
            if (action.costerid && !warriorOf(round, action.costerid))
                tell({"who acts in round ", round.round, ", ", action.costerid, ", is none of its warriors"});
        }
    }
}

std::shared_ptr<BattleTable> getBattleData(const battle::BattleData& record) {
    const std::shared_ptr<BattleTable> table = tableOf(record);
    reportUnknown(*table);
    return table;
}

std::shared_ptr<BattleTable> tableOf(const battle::BattleData& record) {
    auto table = std::make_shared<BattleTable>();
    static_cast<battle::BattleData&>(*table) = record;
    table->fighttype = g_tab<TAB_FightGround>(record.goundid)->FightType;
    dropCrowds(table->atk.warrior);
    dropCrowds(table->def.warrior);
    for (battle::Round& round : table->round) dropCrowds(round.warrior);
    return table;
}

const battle::Round* roundOf(const battle::BattleData& battle, int64_t round) {
    return round >= 1 && size_t(round) <= battle.round.size() ? &battle.round[size_t(round) - 1] : nullptr;
}

const battle::WarriorInfo* warriorOf(const battle::Round& round, int64_t id) {
    for (const battle::WarriorInfo& warrior : round.warrior)
        if (warrior.id == id) return &warrior;
    return nullptr;
}

std::vector<const battle::Action*> volleyOf(const battle::Round& round, int64_t volley) {
    std::vector<const battle::Action*> found;
    for (const battle::Action& action : round.action)
        if (action.fireindex == volley && isKnown(action)) found.push_back(&action);
    return found;
}
