#include <map>
#include <set>

#include "data_checks.h"
#include "tables/artifact.h"
#include "tables/collection.h"
#include "tables/common.h"
#include "tables/hearten.h"
#include "tables/hero.h"
#include "tables/monster.h"
#include "tables/skill.h"
#include "tables/source.h"
#include "tables/treasure.h"

TEST(HeroData, IdsNameRows) {
    Client client;
    REFERS(TAB_ArtifactTrans, EffectPerfor, TAB_EffectPerfor);
    REFERS(TAB_ArtifactOpen, Jump, TAB_Source);
    REFERS(TAB_Hearten, HolySeal, TAB_Item);
    REFERS(TAB_LearnSkill, ItemId, TAB_Item);
    REFERS(TAB_LearnSkill, SkillId, TAB_Skill);
    REFERS(TAB_LearnSkill, u_NeedItem, TAB_Item);
    REFERS(TAB_AidProject, u_Skill, TAB_Skill);
    REFERS(TAB_AidProject, u_ItemReturn, TAB_Item);
    REFERS(TAB_Return, u_ItemReturn, TAB_Item);
    REFERS(TAB_HallowsRule, JumpItem, TAB_Item);
    fights<TAB_TreasureLevel>();
    gives(&TAB_TreasureLevel::FirstDrop, &TAB_TreasureLevel::ResDrop);
    REFERS(TAB_Skin, HeroId, TAB_Hero);
    for (const TAB_Treasure& treasure : g_tabSrc<TAB_Treasure>())
        EXPECT_TRUE(g_tab<TAB_Item>(treasure.id)) << treasure.id;
    for (const TAB_Hero& hero : g_tabSrc<TAB_Hero>())
        EXPECT_GT(g_tab<TAB_Biography>(hero.id)->u_Reward.size(), 0u) << hero.id;
}

// A hero who lacks one of these rows loses its picture, its next star or its next level.
TEST(HeroData, HeroesCanGrow) {
    Client client;
    std::map<int64_t, int64_t> levels;  // of a skill group
    std::set<std::pair<int64_t, int64_t>> looks, stars, breaks;
    for (const TAB_Skill& skill : g_tabSrc<TAB_Skill>()) EXPECT_EQ(++levels[skill.GroupID], skill.Level) << skill.id;
    for (const TAB_StarModel& look : g_tabSrc<TAB_StarModel>()) looks.insert({look.HeroId, look.Star});
    for (const TAB_BreakThrough& step : g_tabSrc<TAB_BreakThrough>()) breaks.insert({step.BreakID, step.BreakLv});
    for (const TAB_ElevateStar& step : g_tabSrc<TAB_ElevateStar>()) {
        const auto hero = g_tab<TAB_Hero>(step.StarID);
        ASSERT_TRUE(hero) << step.id;
        stars.insert({step.StarID, step.StarLevel});
        EXPECT_TRUE(step.StarLevel == 1 || stars.count({step.StarID, step.StarLevel - 1})) << step.id;
        EXPECT_TRUE(looks.count({step.StarID, step.StarLevel})) << step.id;
        EXPECT_TRUE(breaks.count({hero->BreakID, step.MaxBreakLv})) << step.id;
        for (const List::Pair& skill : step.u_Unlock.pairs())
            EXPECT_GE(levels[hero->u_SkillID[skill.id - 1]], skill.count) << step.id;
    }
    for (const TAB_Hero& hero : g_tabSrc<TAB_Hero>()) {
        const auto item = g_tab<TAB_Item>(hero.id);
        EXPECT_TRUE(item->ItemType == 5001 && item->HeroID == hero.id) << hero.id;
        // Told ids of monsters meet those of heroes: both tables then show the same camp.
        const auto twin = g_tab<TAB_Monster>(hero.id);
        EXPECT_TRUE(!twin || twin->HeroRace == hero.HeroRace) << hero.id;
        EXPECT_TRUE(levels.count(hero.NormalAttID)) << hero.id;
        for (const TAB_Skill& skill : g_tabSrc<TAB_Skill>())  // which else says that it is at its highest level
            if (std::count(hero.u_SkillID.begin(), hero.u_SkillID.end(), skill.GroupID))
                EXPECT_TRUE(skill.u_NeedHero[1] || skill.Level == levels[skill.GroupID]) << skill.id;
        EXPECT_TRUE(stars.count({hero.StarID, hero.InitialStar})) << hero.id;
    }
}
