#include "battle/battle_table.h"

#include <algorithm>

#include "tables/fight.h"

// A few may share a place, as the fallen and their reinforcements do, or stand beside the field. The rest is not
// staged.
static void dropCrowds(std::vector<battle::WarriorInfo>& warriors) {
    constexpr int MOST = 8;
    int count[PLACES + 1] = {};
    const auto tooMany = [&](const battle::WarriorInfo& one) {
        return ++count[isPlace(one.position) ? one.position : 0] > MOST;
    };
    warriors.erase(std::remove_if(warriors.begin(), warriors.end(), tooMany), warriors.end());
}

std::shared_ptr<BattleTable> getBattleData(const battle::BattleData& record) {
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
