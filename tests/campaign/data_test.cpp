#include "client.h"
#include "platform/clips/clip_model.h"
#include "practice/fight.h"
#include "tables/campaign.h"
#include "tables/monster.h"

TEST(CampaignData, MonstersHaveACostumeAndTheGreatRewardsTheirWords) {
    Client client;
    const auto& costumes = ClipModel::standIn(ClipKind::Anim, "")->skins;
    for (const TAB_Monster& monster : g_tabSrc<TAB_Monster>())
        EXPECT_TRUE(costumes.count(std::to_string(monster.RoleShapesID / 10))) << "TAB_Monster " << monster.id;
    int64_t extra = 0;
    for (const TAB_Level& stage : g_tabSrc<TAB_Level>())
        if (stage.ExtraDropid)
            EXPECT_EQ(g_tab<TAB_LevelPrice>(++extra)->StoryGroup, stage.id) << "TAB_LevelPrice " << extra;
}

// The five heroes that every player begins with win the first stages without training. Later stages need more and more.
TEST(CampaignData, TheFirstStagesAskForGrowth) {
    Client client;
    practice::Session& session = client.logIn().session();
    const auto wins = [&](const TAB_Level& stage, int64_t level) {
        for (hero::Hero& hero : session.role->heroes) {
            const hero::Hero grown = practice::makeHero(hero.configid, hero.star, level);
            hero.lv = grown.lv;
            hero.breaklv = grown.breaklv;
        }
        session.role->rateHeroes();
        const practice::Side own = practice::ownSide(session), foe = practice::monsterSide(stage.u_Monster.pairs());
        int won = 0;
        for (int i = 0; i < 20; i++) won += practice::fight(session, stage.FightGround, own, foe).won;
        return won;
    };
    for (const auto& [stage, enough, tooLittle] : {std::tuple(1, 1, 0), {3, 5, 0}, {10, 50, 10}, {20, 80, 40}}) {
        EXPECT_GE(wins(*g_tab<TAB_Level>(stage), enough), 15) << stage;
        if (tooLittle) EXPECT_LE(wins(*g_tab<TAB_Level>(stage), tooLittle), 5) << stage;
    }
}
