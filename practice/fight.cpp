// A short battle that the player wins: every hero strikes once a round, and each stroke fells one enemy.
#include "practice/world.h"
#include "tables/campaign.h"
#include "tables/hero.h"
#include "tables/monster.h"
#include "tables/skill.h"

static int64_t strokeOf(int64_t normalAttack) {  // the effect that its script names first
    const std::string_view script = g_tab<TAB_Skill>(normalAttack * 10 + 1)->s_Script;
    return script.empty() ? 0 : atoll(std::string(script.substr(1)).c_str());
}

battle::BattleData fight(const World::Session& session, int64_t ground) {
    const Role& role = *session.role;
    battle::BattleData record{.sceneid = 1, .maxround = 20, .goundid = ground, .returncode = 1};
    record.atk = {.id = role.player.id, .etype = 2, .name = role.player.name, .formationid = 1};
    for (const lineup::Lineup& line : role.lineups) {
        if (line.lineuptype != 1) continue;
        for (size_t place = 0; place < line.heroid.size(); place++)
            for (const hero::Hero& hero : role.heroes)
                if (hero.id == line.heroid[place])
                    record.atk.warrior.push_back({.id = int64_t(place) + 1,
                                                  .wtype = battle::herotp,
                                                  .configid = hero.configid,
                                                  .position = int64_t(place) + 1,
                                                  .level = hero.lv,
                                                  .curr_hp = 1000,
                                                  .max_hp = 1000,
                                                  .star = hero.star,
                                                  .skinid = hero.skinid,
                                                  .battlepower = hero.fight});
    }
    const auto stage = g_tab<TAB_Level>(role.player.levelid + 1);
    record.def = {.id = stage->id, .etype = 1, .name = std::string(stage->s_Name), .formationid = stage->Formationid};
    for (const auto& [monster, place] : stage->u_Monster.pairs()) {
        const auto row = g_tab<TAB_Monster>(monster);
        record.def.warrior.push_back({.id = 100 + place,
                                      .wtype = battle::monster,
                                      .configid = monster,
                                      .position = 9 + place,
                                      .level = row->Level,
                                      .curr_hp = 1000,
                                      .max_hp = 1000,
                                      .star = row->InitialStar,
                                      .battlepower = row->MonsterFightValue});
    }
    if (record.atk.warrior.empty()) record.returncode = 2;
    for (const auto* side : {&record.atk, &record.def})
        for (const battle::WarriorInfo& one : side->warrior)
            record.notes.push_back({.id = one.id,
                                    .configid = one.configid,
                                    .star = one.star,
                                    .position = one.position,
                                    .lv = one.level,
                                    .wtype = one.wtype,
                                    .atk = side == &record.atk});
    std::vector<battle::WarriorInfo> enemies = record.def.warrior;
    for (size_t fallen = 0; fallen < enemies.size() && record.returncode == 1;) {
        battle::Round round{.round = int64_t(record.round.size()) + 1, .warrior = record.atk.warrior};
        round.warrior.insert(round.warrior.end(), enemies.begin(), enemies.end());
        for (const battle::WarriorInfo& hero : record.atk.warrior) {
            if (fallen == enemies.size()) break;
            battle::WarriorInfo& enemy = enemies[fallen++];
            enemy.curr_hp = 0;
            round.action.push_back(
                {.atype = battle::skill,
                 .configid = strokeOf(g_tab<TAB_Hero>(hero.configid)->NormalAttID),
                 .fireindex = int64_t(round.action.size()) + 1,
                 .skillid = g_tab<TAB_Hero>(hero.configid)->NormalAttID * 10 + 1,
                 .costerid = hero.id,
                 .position = hero.position,
                 .target = {
                     {.id = enemy.id, .position = enemy.position, .off_hp = -enemy.max_hp, .max_hp = enemy.max_hp}}});
            for (battle::NoteItem& note : record.notes)
                if (note.id == hero.id) note.hurt += enemy.max_hp;
        }
        record.round.push_back(std::move(round));
    }
    return record;
}
