// The guild's copy and its war from the city on, against the practice game.
#include <gtest/gtest.h>

#include "../fight/as_edited.h"
#include "app/guild/guild_widgets.h"
#include "app/guild/war.h"
#include "cache/FightCache.h"
#include "cache/MailCache.h"
#include "cache/held.h"
#include "driver.h"
#include "frame/network.h"
#include "practice/rules/guild.h"
#include "proto/chat.h"
#include "tables/common.h"
#include "tables/fight.h"

using namespace faction;
using namespace factionwar;

namespace {

// The veteran in his guild's hall.
struct Comrade : Client {
    explicit Comrade(const char* when) {
        logInVeteran().skipTo(when);
        enterHall();
    }

    Comrade& enterHall() {
        role().player.boxaward_time = world().now();  // no reminder of the idle rewards
        logInAnew().enterCity().advance(1);
        return press("Button_btn_func11");
    }

    Comrade& press(std::string_view widget) {
        tap(widget).advance(.6);
        return *this;
    }

    Comrade& shut(const char* screen) {
        EXPECT_TRUE(isOpen(screen)) << screen;
        if (UIBase* open = g_manager->find(screen)) open->closeUI();
        advance(.6);
        return *this;
    }

    Comrade& watch(int64_t type) {
        EXPECT_TRUE(FightCache->find(type));
        for (int tenths = 0; tenths < 6000 && FightCache->find(type); tenths++) g_manager->frame(.1);
        advance(1);
        return *this;
    }

    bool told(TextId text, WordList values = {}) {
        return toasts().find(g_getStrById(text, values)) != std::string::npos;
    }

    // The last fort of the enemy, which is the weakest.
    std::string showLastFort() {
        widget("ScrollView_map").scrollTo(Point{50, 100});
        advance(.1);
        return "forts_" + std::to_string(GuildCache->warOpenReader->targer.size());
    }
};

int64_t ownDamage(int64_t stage) {
    for (const LevelLog& entry : GuildCache->levelLog[stage].loglist)
        if (entry.playerid == g_player.id) return entry.hurtsum;
    return 0;
}

TEST(GuildCopy, AMemberFightsSweepsAndBuysUntilTheBossFalls) {
    Comrade client("tue 12:10");
    EXPECT_TRUE(client.widget("Button_copy").dot().on);
    client.press("Button_copy").press("Button_raiding");
    EXPECT_TRUE(client.told(637 /*没有伤害记录，不能扫荡*/));
    EXPECT_TRUE(client.press("Button_add_num").told(541 /*还有挑战次数，不需要购买*/));
    const int64_t stage = myGuild().curLevel, coins = heldOf(GUILD_COIN), diamonds = heldOf(DIAMONDS);
    const double health = client.widget("LoadingBar_hp").percent();

    client.press("Button_activate").press("Button_Sure");
    EXPECT_EQ(heldOf(DIAMONDS), diamonds - 30);
    EXPECT_EQ(client.text("Text_buff_des"), "攻击提升：2%");
    EXPECT_TRUE(client.shows("Text_end_time"));

    client.press("Button_challenge");
    fightAsEdited(client, FIGHT_TYPE_4000);
    client.watch(FIGHT_TYPE_4000);
    const int64_t damage = ownDamage(stage);
    EXPECT_GT(damage, 0);
    EXPECT_NE(client.text("Text_hurt_num"), "0");
    EXPECT_EQ(client.text("Text_devotion_num"), std::to_string(heldOf(GUILD_COIN) - coins));
    client.shut("UIGuildCopiesEnd");
    ASSERT_EQ(myGuild().curLevel, stage);
    EXPECT_LT(client.widget("LoadingBar_hp").percent(), health);

    client.press("Button_raiding").press("Button_Sure");
    EXPECT_FALSE(client.shows("Button_data"));
    client.shut("UIGuildCopiesEnd");
    client.press("Button_raiding").press("Button_Sure");
    client.shut("UIGuildCopiesEnd");
    EXPECT_TRUE(client.told(1179 /*恭喜公会成功通关%s！*/, {g_tab<TAB_GuildLevel>(stage)->s_Name}))
        << "the third blow is the last";
    EXPECT_GT(ownDamage(stage), damage);
    EXPECT_EQ(client.text("Text_69"), "100%");
    EXPECT_EQ(client.text("Text_buy_num"), "0");
    EXPECT_FALSE(GuildCache->reddotCopies());
    client.press("Button_add_num").press("Button_Sure");
    EXPECT_EQ(heldOf(DIAMONDS), diamonds - 80);
    EXPECT_EQ(client.text("Text_buy_num") + client.text("Text_last_buy_num"), "14");

    client.skip(6 * 3600).advance(2);
    const std::string left = client.text("Text_69");
    EXPECT_NE(left, "100%") << "the other members fight too";
    client.enterHall().press("Button_copy");
    EXPECT_EQ(client.text("Text_69"), left);
    client.skipTo("wed 00:00").advance(2);
    EXPECT_EQ(client.text("Text_buy_num") + client.text("Text_last_buy_num"), "35");
    EXPECT_EQ(client.text("Text_chapter"), g_tab<TAB_GuildLevel>(stage + 1)->s_Name);
}

TEST(GuildCopy, ANewGuildHasTheSameBossToBeat) {
    Comrade client("tue 12:10");
    const int64_t stage = myGuild().curLevel;
    client.press("Button_hall").press("Button_retreat").press("Button_Sure");
    EXPECT_TRUE(client.enterHall().press("Button_accede").isOpen("UIGuildHall"));
    EXPECT_EQ(myGuild().curLevel, stage);
}

TEST(GuildCopy, ThePrizeAlsoComesToWhoDoesNotLookAgain) {
    constexpr int64_t FOR_DAMAGE = 10;
    Comrade client("tue 12:10");
    client.press("Button_copy").press("Button_challenge").press("Button_challenge");
    const auto prizes = [] {
        return std::count_if(MailCache->allInfo.begin(), MailCache->allInfo.end(),
                             [](const MailPtr& mail) { return mail->configid == FOR_DAMAGE; });
    };
    EXPECT_EQ(prizes(), 0);
    for (int day = 0; day < 3; day++) client.skip(86400).logInAnew();  // the other members beat the boss
    EXPECT_EQ(prizes(), 1);
}

TEST(GuildCopy, WhoComesBackReadsWhatHeHasLeftBeforeTheAnswer) {
    Comrade client("tue 12:10");
    const auto left = [&] { return client.text("Text_buy_num") + client.text("Text_last_buy_num"); };
    client.press("Button_copy");
    const std::string known = left();
    client.press("Button_back").answersAfter(3).tap("Button_copy").advance(.5);
    EXPECT_EQ(left(), known);
}

TEST(GuildCopy, TheRankingPraisesAndReplays) {
    Comrade client("tue 12:10");
    client.press("Button_copy").press("Button_rewards");
    EXPECT_FALSE(client.isOpen("UIGuildCopies"));
    EXPECT_EQ(client.text("ListView_chapter_reward[3]/Text_rank"), "4-10");
    client.shut("UIGuildCopiesReward").press("Text_look_hurt");
    const int64_t gold = heldOf(8001);
    client.press("ListView_guild_rank[0]/Button_click");
    EXPECT_EQ(client.text("ListView_guild_rank[0]/Text_click"), "1");
    EXPECT_GT(heldOf(8001), gold);
    EXPECT_TRUE(client.press("ListView_guild_rank[0]/Button_click").told(1173 /*已经点过赞了*/));
    EXPECT_FALSE(client.shows("ListView_guild_rank[3]/Button_click"));
    client.press("ListView_guild_rank[1]/Button_data")
        .shut("UIFightData")
        .press("ListView_guild_rank[1]/Button_replay");
    ASSERT_TRUE(client.isOpen("UIFight"));
    g_manager->find("UIFight")->closeUI();
    EXPECT_EQ(client.advance(.5).text("ListView_guild_rank[0]/Text_click"), "1") << "back in the list";

    const auto swept = std::make_shared<std::vector<faction::LevelLog>>(1, faction::LevelLog{.levelid = 1});
    client.shut("UIGuildCopiesRank").open("UIGuildCopiesRank", {{"loglist", swept}});
    EXPECT_FALSE(client.shows("Button_replay") || client.shows("Button_data")) << "a sweep has no battle";
}

TEST(GuildCopy, ARallyCallCountsOnceTheChatHasEchoedIt) {
    Comrade client("tue 12:10");
    client.press("Button_copy").press("Button_gather").tap("Button_Sure").toasts();
    client.advance(.6);
    EXPECT_TRUE(client.press("Button_gather").told(2235 /*集结令刚刚发出，请稍后再…*/));
    client.skip(3601).advance(1).world().answer(chat::MSG_CHAT_CHANNEL_RESP{.returncode = 1019});
    client.press("Button_gather").press("Button_Sure");
    EXPECT_FALSE(client.told(623 /*集结令已发出*/));
    EXPECT_TRUE(client.press("Button_gather").isOpen("UISureAgain")) << "a refused call locks nothing";

    const auto line = std::exchange(onSend, nullptr);  // the next one is lost
    client.press("Button_Sure");
    onSend = line;
    send(player::MSG_PLAYER_ENTER_SECEN_REQ{});
    client.advance(.5).answer(
        chat::MSG_CHAT_CHANNEL_RESP{.chat = {.playerid = g_player.id, .channel = 3, .param = "{}"}});
    EXPECT_FALSE(client.told(623 /*集结令已发出*/)) << "what else is shared is no call";
}

TEST(GuildCopy, TheRallyCallInTheChatLeadsToTheCopy) {
    Comrade client("tue 12:10");
    client.press("Button_copy").press("Button_gather").press("Button_Sure").press("Button_back");
    client.open("UIChat").advance(.6);
    const int last = client.press("Button_sociaty").widget("ListView_sociaty").cells() - 1;
    client.press(Words{"ListView_sociaty[", last, "]/Image_bg"}.text);
    EXPECT_TRUE(client.isOpen("UIGuildCopies"));
    EXPECT_FALSE(client.isOpen("UIChat"));
}

TEST(GuildCopy, HealthIsShownAlsoAtTheEdges) {
    const struct {
        int64_t stage, curhp, maxhp;
        const char *chapter, *percent;
    } cases[] = {{0, 1, 1000, "第1章", "1%"}, {5, 0, 0, "第5章", "0%"}, {151, 9, 9, "第150章", "0%"}};
    Client client;
    for (const auto& [stage, curhp, maxhp, chapter, percent] : cases) {
        client.answer(MSG_FACTION_LEVEL_UPDATE_RESP{.levelid = stage}).open("UIGuildCopies");
        client.answer(MSG_FACTION_LEVEL_LIST_RESP{.curhp = curhp, .maxhp = maxhp});
        EXPECT_EQ(client.text("Text_chapter"), chapter);
        EXPECT_EQ(client.text("Text_69"), percent);
        EXPECT_EQ(client.shows("Image_kill_over"), stage > 0);
        g_closeDlgWithName("UIGuildCopies");
    }
}

TEST(GuildWar, IsClosedOffItsDaysAndShowsThePairingsBeforeItBegins) {
    Comrade client("tue 12:10");
    client.press("Button_war");
    EXPECT_TRUE(client.shows("Panel_noopen"));
    EXPECT_FALSE(client.shows("Button_list"));
    client.press("Button_back").skipTo("wed 07:00");
    client.enterHall().press("Button_war").press("Button_list");
    EXPECT_EQ(client.text("Panel_myguild_show/Text_guild_name"), myGuild().name);
    EXPECT_GT(client.widget("ListView_other_fight").cells(), 0);
    client.shut("UIGuildWarList");
    const std::pair<int, TextId> tips[] = {
        {0, 1769 /*公会未参加本场公会战*/}, {2, 1770 /*本场轮空，静候下一场*/}, {3, 1769 /*公会未参加本场公会战*/}};
    for (const auto& [status, tip] : tips) {
        client.answer(MSG_FACTIONWAR_OPEN_RESP{.status = status});
        EXPECT_EQ(client.text("Text_tips_show"), g_getStrById(tip));
        EXPECT_EQ(client.shows("Button_list"), status == 2);
    }
}

TEST(GuildWar, ADayOfWarFromTheFirstAttackToTheBox) {
    Comrade client("wed 07:59");
    client.press("Button_war");
    EXPECT_TRUE(client.shows("Panel_noopen"));
    client.skip(60).advance(1);
    const MSG_FACTIONWAR_OPEN_RESP& war = *GuildCache->warOpenReader;
    const std::string fort = client.showLastFort();
    const LineupShown shown = saveAsEdited(client, 1);
    client.press(fort).press("Button_fight3");
    EXPECT_EQ(*fought, shown);
    client.watch(FIGHT_TYPE_4002).shut("UIGuildWarWin");
    EXPECT_EQ(client.text("Text_mystar_num"), "3");
    EXPECT_EQ(client.text("Text_challenge_num"), g_getStrById(1198 /*挑战次数：%s/%s*/, {2, 3}));
    EXPECT_TRUE(client.shows(fort + "/Image_buff"));
    for (int level = 1; level <= 2; level++) {
        client.press(fort).press("Button_go").press("Button_Sure").watch(FIGHT_TYPE_4002).shut("UIGuildWarWin");
        EXPECT_EQ(war.bufflevel, level);
    }
    EXPECT_TRUE(client.press(fort).press("Button_go").told(1772 /*挑战次数不足*/));
    EXPECT_FALSE(GuildCache->reddotWarFightCount());

    client.shut("UIGuildWarChallenge").press("Button_logbook").press("Button_myjournal");
    EXPECT_EQ(client.widget("ListView_journal").cells(), 3);
    client.press("Button_sure").press("Button_view_rank");
    EXPECT_EQ(client.text("Text_my_star"), "3");
    client.shut("UIGuildWarRank");

    EXPECT_TRUE(client.widget("Button_achieve").dot().on) << "the sixth win";
    const int64_t coins = heldOf(GUILD_COIN);
    client.press("Button_achieve").press("ListView_reward[0]/Button_receive").shut("UIReward");
    EXPECT_EQ(heldOf(GUILD_COIN), coins + 3000);
    EXPECT_EQ(client.text("ListView_reward[0]/Text_frequency"), "8/12");
    EXPECT_FALSE(client.widget("Button_personal").dot().on);
    client.shut("UIGuildWarReward").skipTo("wed 22:00").advance(2);

    EXPECT_GT(war.tstar, 0);
    EXPECT_NE(client.shows("Image_mywinner"), client.shows("Image_winner"));
    EXPECT_TRUE(client.press(client.showLastFort()).told(1291 /*本场公会战已结束*/));
    EXPECT_TRUE(client.widget("Button_box").dot().on);
    client.press("Button_box").press("ListView_box[0]/Image_box").shut("UIReward");
    EXPECT_EQ(client.text("ListView_box[0]/Text_item_name"), g_player.name);
    EXPECT_TRUE(client.press("ListView_box[2]/Image_box").told(1756 /*每场只能打开一个宝箱*/));
    EXPECT_FALSE(client.shut("UIGuildWarBox").widget("Button_box").dot().on);

    client.skipTo("wed 23:59").advance(1).skip(57).sent();
    client.advance(4);
    EXPECT_EQ(client.sent().find("MSG_FACTIONWAR_RANK_REQ"), std::string::npos);
    EXPECT_TRUE(client.shows("Panel_noopen"));
}

TEST(GuildWar, AnAttackThatWasLeftIsSeenToItsEndBeforeTheNext) {
    Comrade client("wed 08:00");
    client.press("Button_war");
    const std::string fort = client.showLastFort();
    const int64_t& attacks = GuildCache->warOpenReader->fightcount;
    client.press(fort).press("Button_fight1");
    const RunningBattlePtr first = FightCache->find(FIGHT_TYPE_4002);
    g_closeMoreDlgWithName("UILine", FIGHT_TYPE_4002);
    client.advance(.6);
    client.press(fort).press("Button_fight1");
    EXPECT_EQ(FightCache->find(FIGHT_TYPE_4002), first);
    EXPECT_EQ(attacks, 1);
    client.watch(FIGHT_TYPE_4002).shut("UIGuildWarWin");
    client.press(fort).press("Button_fight1");
    EXPECT_EQ(attacks, 2);
    client.watch(FIGHT_TYPE_4002).shut("UIGuildWarWin");

    NetWorkManager::sharedInstance().disconnect();
    client.skipTo("thu 08:00").logInAnew();
    const auto isPrize = [](const MailPtr& mail) { return mail->configid == 2401; };
    EXPECT_TRUE(std::any_of(MailCache->allInfo.begin(), MailCache->allInfo.end(), isPrize)) << "he missed the end";
}

TEST(GuildWar, ADefenceIsReplayedAndTooHighADifficultyRefused) {
    Comrade client("wed 20:00");
    client.press("Button_war");
    const MSG_FACTIONWAR_OPEN_RESP war = *GuildCache->warOpenReader;
    const auto damaged = [](const Fort& fort) { return fort.star > 0; };
    const auto target = std::find_if(war.targer.begin(), war.targer.end(), damaged);
    ASSERT_NE(target, war.targer.end());
    send(MSG_FACTIONWAR_CHANGELL_REQ{.factionid = war.tfactionid, .id = target->id, .formationid = 1, .difficulty = 3});
    EXPECT_NE(client.advance(.1).toasts(), "");
    EXPECT_EQ(GuildCache->warOpenReader->fightcount, 0);

    const auto attacked = std::find_if(war.mine.begin(), war.mine.end(), damaged) - war.mine.begin();
    client.press("Button_switch")
        .widget("ScrollView_map")
        .scrollTo(Point{50, float(percentOf(attacked, int64_t(war.mine.size())))});
    client.advance(.1);
    client.press("forts_" + std::to_string(attacked + 1)).press("ListView_video[0]/Button_video");
    EXPECT_TRUE(client.isOpen("UIFight"));
}

TEST(GuildWar, EveryOwnFortHasAPlace) {
    Comrade client("wed 12:00");
    client.press("Button_war")
        .answer(MSG_FACTIONWAR_OPEN_RESP{.status = 1, .targer = {{}}, .mine = std::vector<Fort>(30)});
    client.press("Button_switch");
    EXPECT_GT(client.widget("forts_30").position().y, 0);
    EXPECT_LT(client.widget("forts_30").position().y, client.widget("forts_29").position().y);
}

TEST(GuildWar, TheShopSellsUpToALimit) {
    Comrade client("tue 12:10");
    client.press("Button_war").press("Button_shop_show");
    EXPECT_EQ(client.widget("ListView_commodity").cells(), 2);
    const int64_t diamonds = heldOf(DIAMONDS);
    client.press("Button_ever").press("ListView_commodity[0]/Image_infor").press("Button_Sure").shut("UIReward");
    EXPECT_EQ(client.text("Text_deposit"), g_getBigNumString(diamonds - 120));
    EXPECT_EQ(client.text("ListView_commodity[0]/Text_discount"), g_getStrById(1212 /*已售罄*/));
    EXPECT_FALSE(client.press("ListView_commodity[0]/Image_infor").isOpen("UIShopBuy"));
    EXPECT_FALSE(client.press("Button_week").press("Button_ever").shows("ListView_commodity[0]/Image_mask"));
}
}  // namespace
