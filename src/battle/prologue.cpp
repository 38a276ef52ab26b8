#include "battle/prologue.h"

#include <algorithm>

#include "tables/hero.h"

static constexpr int64_t LEFT_ARTIFACT = 0, RIGHT_ARTIFACT = 100;

static std::vector<const TAB_FirstFightPlay*> rowsOf(int64_t battleId) {
    return g_tabSrc<TAB_FirstFightPlay>([=](const TAB_FirstFightPlay& row) { return row.Battle_id == battleId; });
}

std::shared_ptr<BattleTable> prologueBattle(int64_t battleId) {
    const auto rows = rowsOf(battleId);
    battle::BattleData record;
    record.sceneid = 1;
    record.goundid = FIGHT_TYPE_1001;
    record.maxround = rows.empty() ? 0 : rows.back()->Round;
    record.returncode = 1;

    std::vector<battle::WarriorInfo> fighters;  // in the order of the script's columns
    for (const TAB_FirstFightHero& row : g_tabSrc<TAB_FirstFightHero>()) {
        if (row.BattleId != battleId) continue;
        const bool artifact = row.Position == LEFT_ARTIFACT || row.Position == RIGHT_ARTIFACT;
        if (!artifact && !isPlace(row.Position)) continue;
        battle::WarriorInfo warrior;
        warrior.id = row.Position == LEFT_ARTIFACT ? PLACES + 1 : row.Position;
        warrior.wtype = artifact ? artifactType : heroType;
        warrior.configid = row.ConfigId;
        if (!artifact) {
            warrior.position = row.Position;
            warrior.level = row.HeroLv;
            warrior.star = g_tab<TAB_Hero>(row.ConfigId)->InitialStar;
            warrior.curr_hp = warrior.max_hp = row.HeroHp;
            warrior.reinforcement = row.Isinit == 0;
            fighters.push_back(warrior);
        }
        (sideOf(row.Position) > 0 ? record.atk : record.def).warrior.push_back(warrior);
    }

    const auto artifacts = [&] {
        std::vector<battle::WarriorInfo> found;
        for (const battle::EntiyInfo* side : {&record.atk, &record.def})
            for (const battle::WarriorInfo& warrior : side->warrior)
                if (warrior.wtype == artifactType) found.push_back(warrior);
        return found;
    }();
    // The script decides when a fighter dies, not its health. So the health may fall below 0 here.
    std::vector<int64_t> health;
    for (const battle::WarriorInfo& fighter : fighters) health.push_back(fighter.max_hp);
    int64_t round = 0;
    for (const TAB_FirstFightPlay* row : rows) {
        if (record.round.empty() || row->Round != round) {
            round = row->Round;
            record.round.push_back({.round = int64_t(record.round.size()) + 1, .warrior = fighters});
            auto& states = record.round.back().warrior;
            states.insert(states.end(), artifacts.begin(), artifacts.end());
        }
        auto& actions = record.round.back().action;
        const int64_t volley = actions.empty() ? 1 : actions.back().fireindex + 1;
        battle::Action buffs{.atype = buffAction, .configid = 0, .fireindex = volley},
            action{.atype = skillAction, .configid = row->Effect_id, .fireindex = volley, .skillid = row->Skill_id};
        const bool artifact = row->Position == LEFT_ARTIFACT || row->Position == RIGHT_ARTIFACT;
        action.position = artifact ? 0 : row->Position;
        action.costerid = row->Position == LEFT_ARTIFACT ? PLACES + 1 : row->Position;
        for (size_t i = 0; i < fighters.size(); i++) {
            battle::WarriorInfo& fighter = fighters[i];
            battle::Target target{.id = fighter.id,
                                  .position = fighter.position,
                                  .off_hp = row->u_Hp[i] - health[i],
                                  .max_hp = fighter.max_hp};
            health[i] = row->u_Hp[i];
            fighter.curr_hp = std::clamp<int64_t>(health[i], 0, fighter.max_hp);
            target.curr_hp = fighter.curr_hp;
            for (const List id : row->u_BuffId[i]) target.buffer.push_back({.configid = id, .layers = 1, .id = 0});
            fighter.buffer = target.buffer;
            if (row->u_Strike[i] == 1) target.flag.push_back({.flag = 2, .value = 0});  // critical
            if (row->StoryGroup_id > 0) continue;
            if (target.off_hp != 0) action.target.push_back(target);
            if (target.buffer.empty()) continue;
            target.off_hp = 0;
            target.flag.clear();
            buffs.target.push_back(target);
        }
        if (!buffs.target.empty()) actions.push_back(buffs);
        actions.push_back(action);
    }
    return tableOf(record);
}

const TAB_FirstFightPlay* prologueRow(int64_t battleId, const BattlePosition& at) {
    int64_t rounds = 0, round = 0, volley = 0;
    for (const TAB_FirstFightPlay* row : rowsOf(battleId)) {
        if (rounds == 0 || row->Round != round) {
            round = row->Round;
            volley = 0;
            rounds++;
        }
        if (rounds == at.round && ++volley == at.volley) return row;
    }
    return nullptr;
}
