#include <set>

#include "battle/make_battle.h"
#include "data_checks.h"
#include "practice/role.h"
#include "tables/campaign.h"
#include "tables/common.h"
#include "tables/fight.h"
#include "tables/hero.h"
#include "tables/monster.h"
#include "tables/skill.h"

TEST(CampaignData, IdsNameRows) {
    Client client;
    REFERS(TAB_Level, u_ShowClearReward, TAB_Item);
    REFERS(TAB_Level, u_ShowDrop, TAB_Item);
}

TEST(CampaignData, StagesCanBeFought) {
    Client client;
    std::set<int64_t> bodies;
    for (const TAB_StarModel& look : g_tabSrc<TAB_StarModel>()) bodies.insert(look.RoleShapesID);
    for (const TAB_Monster& monster : g_tabSrc<TAB_Monster>()) {
        EXPECT_TRUE(bodies.count(monster.RoleShapesID)) << monster.id;
        EXPECT_TRUE(g_tab<TAB_Skill>(monster.NormalAttID)) << monster.id;
    }
    REFERS(TAB_Monster, u_SkillID, TAB_Skill);
    fights<TAB_Level>();
    gives(&TAB_Level::FirstClearReward, &TAB_Level::HangUpReward, &TAB_Level::HangUpReward2, &TAB_Level::ExtraDropid);
    REFERS(TAB_Level, FightGround, TAB_FightGround);
    REFERS(TAB_Level, ChapterId, TAB_Chapter);
    int64_t next = 0, extra = 0;
    for (const TAB_Level& stage : g_tabSrc<TAB_Level>()) {
        EXPECT_EQ(stage.id, next++);
        if (stage.ExtraDropid) EXPECT_EQ(g_tab<TAB_LevelPrice>(++extra)->StoryGroup, stage.id);
    }
}

// The five heroes that everyone begins with win their way by growing one level a stage, and not without it.
TEST(CampaignData, TheFirstStagesAskForGrowth) {
    Client client;
    const auto wins = [](const TAB_Level& stage, int64_t level) {
        practice::Role role;
        BattleOptions options{.rounds = 20};
        options.atk = options.def = {.id = 1, .etype = 1, .name = "-", .formationid = 1};
        for (const List::Pair& monster : stage.u_Monster.pairs())
            options.def.warrior.push_back(makeWarrior(monster.id, 0, 0, 9 + monster.count, true));
        for (const auto& [id, place] : {std::pair(11407, 2), {33405, 4}, {32407, 6}, {44403, 7}, {51301, 9}}) {
            role.give({{id, 1}});
            hero::Hero& hero = role.heroes.back();
            hero.lv = level;
            role.changed(hero);
            options.atk.warrior.push_back(makeWarrior(id, hero.star, level, place));
            for (const hero::Attribute& value : hero.attribute)
                if (value.id == 18)
                    options.atk.warrior.back().curr_hp = options.atk.warrior.back().max_hp = value.value;
        }
        int won = 0;
        for (uint64_t seed = 1; seed <= 20; seed++) won += makeBattle(seed, options).returncode == 1;
        return won;
    };
    for (int64_t stage = 1; stage <= 30; stage++) EXPECT_GE(wins(*g_tab<TAB_Level>(stage), stage + 2), 15) << stage;
    for (const int64_t stage : {10, 20, 30}) EXPECT_LE(wins(*g_tab<TAB_Level>(stage), 1), 5) << stage;
}
