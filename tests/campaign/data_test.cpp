#include <set>

#include "data_checks.h"
#include "platform/clips/clip_model.h"
#include "practice/fight.h"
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
    const auto& costumes = ClipModel::standIn(ClipKind::Anim, "")->skins;
    for (const TAB_Monster& monster : g_tabSrc<TAB_Monster>()) {
        EXPECT_TRUE(costumes.count(std::to_string(monster.RoleShapesID / 10))) << monster.id;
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
    practice::Session& session = client.logIn().session();
    const auto wins = [&](const TAB_Level& stage, int64_t level) {
        for (hero::Hero& hero : session.role->heroes) hero.lv = level;
        session.role->rateHeroes();
        const practice::Side own = practice::ownSide(session), foe = practice::monsterSide(stage.u_Monster.pairs());
        int won = 0;
        for (int i = 0; i < 20; i++) won += practice::fight(session, stage.FightGround, own, foe).won;
        return won;
    };
    for (int64_t stage = 1; stage <= 30; stage++) EXPECT_GE(wins(*g_tab<TAB_Level>(stage), stage + 2), 15) << stage;
    for (const int64_t stage : {10, 20, 30}) EXPECT_LE(wins(*g_tab<TAB_Level>(stage), 1), 5) << stage;
}
