// The guild from the city on, against the practice game.
#include "practice/rules/guild.h"

#include <gtest/gtest.h>

#include "app/guild/guild_widgets.h"
#include "cache/ZappoquCache.h"
#include "cache/guild_skills.h"
#include "cache/held.h"
#include "driver.h"
#include "kit/jump.h"
#include "pretend.h"
#include "proto/chat.h"
#include "proto/voltrix.h"
#include "proto/worldrank.h"
#include "tables/common.h"
#include "tables/global_value.h"

namespace {
constexpr int64_t DAY = 86400;

// A player who has just opened the guild's tab, on a day without war.
struct Guildsman : Client {
    using Client::Client;

    Guildsman& newcomer() {
        logIn().skipTo("tue 12:00");
        role().player.lv = 20;
        role().player.vipexp = 100;
        role().give({{GOLD, 500000}, {DIAMONDS, 3000}});
        return openTab();
    }

    Guildsman& veteran() {
        logInVeteran().skipTo("tue 12:00");
        return openTab();
    }

    Guildsman& openTab() {
        role().player.boxaward_time = world().now();  // no reminder of the idle rewards
        logInAnew().enterCity().advance(1);
        return press("Button_btn_func11");
    }

    Guildsman& press(std::string_view widget) {
        tap(widget).advance(.6);
        return *this;
    }

    Guildsman& shut(const char* screen) {
        EXPECT_TRUE(isOpen(screen)) << screen;
        g_closeDlgWithName(screen);
        advance(.1);
        return *this;
    }

    Guildsman& found(const std::string& name) {
        press("Button_guildcreate").type("TextField_import_guild_name", name);
        EXPECT_TRUE(widget("Button_power_minus").grey());
        EXPECT_FALSE(tap("Button_power_add").widget("Button_power_minus").grey());
        tap("Button_power_minus");
        return press("Button_create_buy");
    }

    bool told(TextId text, WordList values = {}) {
        return toasts().find(g_getStrById(text, values)) != std::string::npos;
    }
};
}  // namespace

TEST(Guild, ANewcomerAppliesJoinsDonatesAndQuits) {
    Guildsman client;
    client.newcomer()
        .press("Button_guildfind")
        .type("TextField_find_need_word", "守夜")
        .tap("Button_find_to")
        .advance(.2);
    client.press("ListView_blacklist[0]/Button_accept_apply").press("Button_guildlist").press("CheckBox_find");
    EXPECT_TRUE(client.shows("ListView_guild[1]/Button_remove")) << "the application is remembered";
    EXPECT_FALSE(client.shows("Image_no_list"));
    const std::vector<faction::Faction> full{{.id = 1, .max_member = 15, .curr_member = 15}};
    EXPECT_TRUE(client.answer(faction::MSG_FACTION_LIST_RESP{.faction = full}).shows("Image_no_list"));
    GuildCache->guildList.clear();
    client.shut("UIGuildCreate");
    g_openDlgWithName("UIGuildCreate", DlgManager::_ui);
    EXPECT_FALSE(client.shows("Image_no_list")) << "the server has yet to answer";
    client.advance(.6);
    client.press("ListView_guild[0]/Button_accept_apply");
    ASSERT_TRUE(client.isOpen("UIGuildHall"));
    EXPECT_FALSE(client.isOpen("UIGuildCreate"));
    EXPECT_EQ(client.text("Text_main_name"), "掌灯会");

    const std::optional<Point> name = placeToTouch(*client.widget("Button_donate").role("plaque"));
    ASSERT_TRUE(name);
    client.stage().touch(Touch::Began, *name);
    client.stage().touch(Touch::Ended, *name);
    client.advance(.5);
    const int64_t gold = heldOf(GOLD), exp = myGuild().exp;
    client.press("Panel_build_1/Button_sure").shut("UIReward");
    EXPECT_EQ(heldOf(GOLD), gold - 20000);
    EXPECT_EQ(heldOf(GUILD_COIN), 100);
    EXPECT_EQ(myGuild().exp, exp + 50);
    EXPECT_TRUE(client.shows("Panel_build_1/Image_reward_over"));
    EXPECT_TRUE(client.widget("Panel_build_2/Button_sure").grey());
    ASSERT_EQ(myGuild().donate / 1000, 1) << "the members have filled one box";
    EXPECT_TRUE(GuildCache->reddotDonate());
    client.press("Panel_box_1").shut("UIReward").shut("UIGuildBuild");
    EXPECT_FALSE(client.widget("Button_donate").dot().on);

    client.press("Button_journal").press("CheckBox_build");
    EXPECT_NE(myGuild().log.back().log.find(g_player.name), std::string::npos);
    EXPECT_TRUE(client.press("CheckBox_war").shows("Panel_norecord"));
    client.shut("UIGuildLog").press("Button_rank");
    EXPECT_EQ(client.text("Text_guild_my_name"), "掌灯会");
    client.shut("UIGuildRank");

    client.skipTo("wed 12:00").advance(2);
    EXPECT_TRUE(GuildCache->haveBuildCount());
    EXPECT_EQ(myGuild().boxreward, 0);
    client.press("Button_hall").press("Button_retreat").press("Button_Sure");
    EXPECT_TRUE(client.told(1916 /*公会战期间不能退出或解散…*/));
    client.skipTo("thu 12:00").advance(2);
    client.press("Button_retreat").press("Button_Sure");
    EXPECT_TRUE(client.told(921 /*你已退出公会*/));
    EXPECT_EQ(myGuild().id, 0);
    EXPECT_FALSE(client.isOpen("UIGuildHall") || client.isOpen("UIGuildMain"));
    EXPECT_TRUE(client.press("Button_back").isOpen("UICity"));
}

TEST(Guild, TheFinderStaysUntilTheHallIsOpen) {
    Guildsman client;
    constexpr int64_t GUILD_SHOP = 58;  // a row of TAB_Source
    client.newcomer().press("Button_back");
    goToPlace(GUILD_SHOP);  // leads a player without a guild to the finder
    client.answersAfter(1).tap("Button_accede");
    for (int tenths = 0; tenths < 40; tenths++)
        ASSERT_TRUE(client.advance(.1).isOpen("UIGuildCreate") || client.isOpen("UIGuildHall")) << "a black page";
    EXPECT_FALSE(client.isOpen("UIGuildCreate"));
}

TEST(Guild, ALeaderFoundsRunsAndDissolvesIt) {
    Guildsman client("marlo");
    client.newcomer().press("Button_guildcreate").press("Button_test_add").press("Button_found_choose");
    const int64_t diamonds = heldOf(DIAMONDS);
    client.press("ListView_revise_badge_hero[5]").found("灯下同行");
    ASSERT_TRUE(client.isOpen("UIGuildHall"));
    EXPECT_EQ(heldOf(DIAMONDS), diamonds - 500);
    EXPECT_EQ(myGuild().icon, 5);
    EXPECT_EQ(client.widget("Button_war").role("opens")->text(), "公会5级开启");
    EXPECT_TRUE(client.widget("Button_copy").dot().on) << "the guild is known, whatever came first";

    client.press("Button_change_guild_name").type("TextField_name", "长夜有灯");
    client.press("Button_sure").press("Button_change_manifesto").type("TextField_notice_des", "八点开打");
    client.press("Button_sure");
    EXPECT_EQ(client.text("Text_main_name") + client.text("Text_notice"), "长夜有灯八点开打");

    client.press("Image_badge").press("ListView_revise_badge_hero[7]").press("Button_Sure");
    EXPECT_EQ(myGuild().icon, 7);

    client.press("Button_hall").press("Button_recruit");
    EXPECT_EQ(client.text("Text_lev"), "0级") << "no step, and kept";
    client.hold("Button_add_lv", 1.5);
    client.press("Button_sub_lv").press("Button_sure");
    EXPECT_EQ(myGuild().needlv, 40);
    EXPECT_TRUE(client.press("Button_release").told(495 /*招募信息已发布*/));

    const size_t applicants = GuildCache->requests().size();
    ASSERT_GE(applicants, 3u);
    client.press("Button_apply");
    const Node& refuse = client.widget("ListView_all_hero[0]/Button_refuse");
    const float height = refuse.centre().y;
    client.press("ListView_all_hero[0]/Button_refuse");
    EXPECT_NEAR(refuse.centre().y, height, 1) << "that of the next one";
    client.press("Button_all_agree");
    EXPECT_TRUE(client.shows("Image_no_list"));
    EXPECT_EQ(GuildCache->members().size(), applicants);
    client.shut("UIGuildApplyList").press("ListView_hall_main_item[1]/Button_func").press("Button_appoint");
    client.press("Button_Sure")
        .press("ListView_hall_main_item[2]/Button_func")
        .press("Button_removed")
        .press("Button_Sure");
    EXPECT_EQ(GuildCache->members().size(), applicants - 1);

    client.openTab();
    EXPECT_EQ(myGuild().name, "长夜有灯");
    EXPECT_EQ(myGuild().authority, GuildLeader);
    client.press("Button_hall").press("Button_dismiss").press("Button_Sure");
    const std::string told = client.toasts();
    EXPECT_NE(told.find(g_getStrById(918 /*公会已解散*/)), std::string::npos);
    EXPECT_EQ(told.find(g_getStrById(922 /*你被移出了公会*/)), std::string::npos) << "nobody has expelled him";
    EXPECT_TRUE(client.isOpen("UIGuildCreate"));
    EXPECT_TRUE(client.press("Button_accede").isOpen("UIGuildHall")) << "any open guild takes him";
}

TEST(Guild, TheLastMemberLeavesAGuildOfAnyLevel) {
    Guildsman client;
    client.newcomer().found("灯下同行");
    const int64_t limit = globalValue(GUILD_DISSOLVE_MOST_LEVEL);
    practice::Guild& guild = practice::ownGuild(client.session());
    guild.members = {*guild.member(g_player.id)};
    guild.record.lv = limit + 1;
    guild.record.verify = 1;
    practice::pushGuild(client.session());
    client.press("Button_hall").toasts();
    client.press("Button_dismiss");
    EXPECT_TRUE(client.told(902 /*公会超过%s级后不能解散*/, {limit}));
    client.press("Button_retreat").press("Button_Sure");
    EXPECT_TRUE(client.told(918 /*公会已解散*/));
    EXPECT_EQ(myGuild().id, 0);
}

TEST(Guild, SkillsRiseInTurnAndComeBackWithAReset) {
    Guildsman client;
    client.veteran().press("Button_skill");
    const int64_t coin = heldOf(GUILD_COIN), power = g_player.fightpower,
                  activity = GuildCache->activeData->totalactive;
    EXPECT_EQ(SkillTree(RoutineSkills, 1).currentSlot(), 3);
    client.press("Button_activate");
    EXPECT_EQ(heldOf(GUILD_COIN), coin - 59);
    for (int page = 2; page <= 4; page++) client.press(Words{"Button_skill", page}.text).press("Button_activate");
    EXPECT_GT(g_player.fightpower, power);
    send(faction::MSG_FACTION_GETTASK_REQ{});
    client.advance(.1);
    EXPECT_EQ(GuildCache->activeData->totalactive, activity + 30) << "three of them count";

    const int64_t honour = heldOf(HONOUR);
    const auto defence = [&] {
        int64_t sum = 0;
        for (const hero::Hero& hero : client.role().heroes) sum += practice::attributeOf(hero, DEFENCE);
        return sum;
    };
    const int64_t before = defence();
    client.press("Button_skill1").press("Button_pvp").press("Button_activate").press("Button_activate");
    EXPECT_GT(defence(), before);
    client.press("Panel_giftskill_5").press("Button_lvup").shut("UIGuildSkillLvUp");
    EXPECT_EQ(SkillTree(CombatSkills, 1).level(3), 2);
    EXPECT_EQ(SkillTree(CombatSkills, 1).level(SPECIAL_SLOT), 2);
    client.press("Button_reset").press("Button_confirm");
    EXPECT_EQ(heldOf(HONOUR), honour - 300) << "it can't be confirmed at once";
    client.advance(3);
    client.press("Button_confirm").shut("UIReward");
    EXPECT_EQ(heldOf(HONOUR), honour - 300 + 1000);
    EXPECT_EQ(SkillTree(CombatSkills, 1).level(SPECIAL_SLOT), 0);

    client.openTab();
    EXPECT_EQ(SkillTree(RoutineSkills, 1).currentSlot(), 4);
    EXPECT_EQ(resetPrice(SkillTree(RoutineSkills, 1)), 21 * 15);
    client.press("Button_active").press("Button_get_reward").shut("UIReward");
    EXPECT_EQ(client.text("Text_active_lv_num"), "7");
}

TEST(Guild, ASkillThatIsRaisedAsTheLineBreaksIsKnownAfterwards) {
    Guildsman client;
    client.veteran().press("Button_skill").answersAfter(1).tap("Button_activate").breakLine();
    EXPECT_EQ(SkillTree(RoutineSkills, 1).currentSlot(), 3);
    client.answersAfter(0).advance(3);
    EXPECT_EQ(SkillTree(RoutineSkills, 1).currentSlot(), 4);
}

TEST(Guild, EnvelopesAreGrabbedBoughtAndEnd) {
    Guildsman client;
    client.veteran().press("Button_red").press("Button_rob");
    const int64_t open = GuildCache->countOpenRedPacks(), honour = heldOf(HONOUR);
    {
        Pretended reward("UIReward");
        client.tap("ListView_rob[0]").advance(.1);
        client.tap("ListView_rob[1]").advance(3);
        int64_t shown = 0;
        for (const item::Award& award : *reward.args.to<std::vector<item::Award>>())
            shown += award.configid == HONOUR ? award.count : 0;
        EXPECT_EQ(heldOf(HONOUR), honour + shown) << "of both envelopes";
        EXPECT_GT(shown, 0);
    }
    client.shut("UIReward");
    EXPECT_EQ(GuildCache->countOpenRedPacks(), open - 2);
    client.press("Panel_red_show")
        .press("Button_issue")
        .press("ListView_red[2]")
        .press("Button_buy")
        .press("Button_Sure");
    client.shut("UIReward");
    const RedPack own = GuildCache->redPacks.back();
    EXPECT_EQ(own.playerid, g_player.id);
    EXPECT_TRUE(client.shows("ListView_red[2]/Image_soldout"));
    EXPECT_GT(client.press("Button_rank").widget("ListView_rank").cells(), 1);
    client.skip(DAY).logInAnew().advance(.5);
    EXPECT_EQ(GuildCache->redPack(own.id), nullptr);
}

TEST(Guild, AnEnvelopeInTheChatLeadsToTheGrabbing) {
    Guildsman client;
    client.veteran().open("UIChat").advance(.6);
    client.press("Button_sociaty");
    const int lines = client.widget("ListView_sociaty").cells();
    practice::sendEnvelope(client.session(), myGuild().chairmanid, 32, client.world().now());
    ASSERT_EQ(client.advance(1).widget("ListView_sociaty").cells(), lines + 1);
    client.press(Words{"ListView_sociaty[", lines, "]/Text_goto_red_pack"}.text);
    EXPECT_FALSE(client.isOpen("UIChat"));
    EXPECT_TRUE(client.shows("Panel_rob"));
    const int envelopes = client.widget("ListView_rob").cells();
    practice::sendEnvelope(client.session(), myGuild().chairmanid, 32, client.world().now());
    EXPECT_EQ(client.advance(1).widget("ListView_rob").cells(), envelopes + 1);
}

TEST(Guild, SkillsOpenedFromAHeroShowTheirPopupsOnTop) {
    Guildsman client;
    client.veteran();
    g_openDlgWithName("UIGuildSkill", DlgManager::_tips, {{"selectPage", 1}});
    client.advance(.6);
    client.press("Button_pvp").press("Button_activate").press("Button_activate");
    client.press("Panel_giftskill_5").press("Button_lvup").advance(1);
    ASSERT_TRUE(client.isOpen("UIGuildSkillLvUp"));
    EXPECT_EQ(client.stage().root["UIGuildSkillLvUp"].parent, client.stage().root["UIGuildSkill"].parent);
    client.shut("UIGuildSkillLvUp").press("Button_reset").advance(3);
    ASSERT_TRUE(client.press("Button_confirm").advance(2).isOpen("UIReward"));
    EXPECT_FALSE(client.press("Button_sure").isOpen("UIReward"));
}

TEST(Guild, AnExpelledMemberLandsInTheFinderFromEveryBuilding) {
    for (const char* building : {"Button_copy", "Button_war", "Button_skill", "Button_disport"}) {
        SCOPED_TRACE(building);
        Guildsman client;
        client.veteran().press(building);
        practice::leaveGuild(client.session());
        client.advance(1);
        EXPECT_TRUE(client.told(922 /*你被移出了公会*/));
        EXPECT_TRUE(client.press("Button_guildfind").shows("Panel_guildfind"));
    }
}

TEST(Guild, AFoundedGuildIsRankedAmongAllServers) {
    Guildsman client;
    client.newcomer().found("灯下同行");
    int listed = 0;
    g_submit(worldrank::MSG_WORLDRANK_GUILD_LIST_REQ{}, [&](const worldrank::MSG_WORLDRANK_GUILD_LIST_RESP& answer) {
        for (const worldrank::Guild& guild : answer.list) listed += guild.name == "灯下同行";
    });
    client.advance(.5);
    EXPECT_EQ(listed, 1);
}

TEST(Guild, TheGameKeepsItsFindsThroughARefresh) {
    Guildsman client;
    client.veteran().press("Button_disport").press("Button_begin_find");
    client.advance(.1);
    if (!ZappoquCache->info.voltrix_flag) client.press("Button_begin_find");  // the sparse game's first find is empty
    const int64_t left = 5 - ZappoquCache->info.find_count;
    const int64_t first = ZappoquCache->info.voltrix_flag, coin = heldOf(GUILD_COIN);
    EXPECT_FALSE(client.shows("Panel_open1/Image_close"));
    EXPECT_TRUE(client.shows("Image_find_over"));
    client.press("Button_refurbish");
    EXPECT_EQ(ZappoquCache->info.voltrix_flag & first, first);
    EXPECT_EQ(client.text("Text_refurbish_num"), "2/3");
    const int64_t diamonds = g_player.diamond;
    client.tapFast("Button_refurbish", 9, .5);
    EXPECT_EQ(g_player.diamond, diamonds) << "who taps on hasn't seen that it has a price by now";
    client.press("Button_get").shut("UIReward");
    EXPECT_GT(heldOf(GUILD_COIN), coin);
    EXPECT_TRUE(client.shows("Panel_open1/Image_close"));
    EXPECT_EQ(client.text("Text_search_num"), std::to_string(left) + "/5");
    EXPECT_EQ(client.skip(DAY).advance(2).text("Text_search_num"), "5/5");
}

TEST(Guild, TheGameTellsOfAFindThatBroughtNothing) {
    Guildsman client;
    client.veteran().press("Button_disport");
    EXPECT_FALSE(client.shows("Image_find_over"));
    client.world().answer(voltrix::MSG_VOLTRIX_FIND_RESP{.find_count = 1});
    client.press("Button_begin_find");
    EXPECT_TRUE(client.shows("Image_find_over"));
    EXPECT_EQ(client.text("Text_find_num"), "0");
}

TEST(Guild, AnAbsentLeaderIsImpeachedWithinADay) {
    Guildsman client;
    client.newcomer().press("ListView_guild[2]/Button_accept_apply").press("Button_hall");
    const auto online = [](const faction::Member& member) { return !member.off_time; };
    const int leader = int(std::count_if(GuildCache->members().begin(), GuildCache->members().end(), online));
    client.widget("ListView_hall_main_item").showRow(leader);
    client.advance(.1);
    client.press(Words{"ListView_hall_main_item[", leader, "]/Button_func"}.text).press("Button_impeach");
    EXPECT_GT(myGuild().impeach_time, 0);
    EXPECT_EQ(myGuild().authority, GuildMember);
    client.skip(DAY).advance(2);
    EXPECT_EQ(myGuild().authority, GuildLeader);
    EXPECT_EQ(myGuild().chairmanid, g_player.id);
}

TEST(Guild, EveryPostHasItsRights) {
    const struct {
        practice::Post post;
        bool rename, applications, quit, dissolve, manageMember, manageVice, appoint;
    } cases[] = {{practice::MEMBER, false, false, true, false, false, false, false},
                 {practice::VICE_LEADER, false, true, true, false, true, false, false},
                 {practice::LEADER, true, true, false, true, true, true, true}};

    for (const auto& one : cases) {
        SCOPED_TRACE(one.post);
        Guildsman client;
        client.logInVeteran();
        const int64_t leader = practice::guildRecord(client.session()).chairmanid;
        if (one.post == practice::LEADER) practice::setPost(client.session(), leader, practice::MEMBER);
        practice::setPost(client.session(), client.role().player.id, one.post);
        client.advance(0).open("UIGuildHall").advance(.5);
        EXPECT_EQ(client.shows("Button_change_guild_name"), one.rename);
        EXPECT_EQ(client.shows("Button_change_manifesto"), one.rename);
        client.press("Button_hall");
        EXPECT_EQ(client.shows("Button_apply"), one.applications);
        EXPECT_EQ(client.shows("Button_recruit"), one.applications);
        EXPECT_EQ(client.shows("Button_retreat"), one.quit);
        EXPECT_EQ(client.shows("Button_dismiss"), one.dissolve);
        EXPECT_FALSE(client.shows("ListView_hall_main_item[0]/Button_func"));
        EXPECT_EQ(client.shows("ListView_hall_main_item[1]/Button_func"), one.manageVice);
        EXPECT_EQ(client.shows("ListView_hall_main_item[3]/Button_func"), one.manageMember);
        if (!one.manageMember) continue;
        client.press("ListView_hall_main_item[3]/Button_func");
        EXPECT_EQ(client.shows("Button_appoint"), one.appoint);
        EXPECT_EQ(client.shows("Button_transfer_master"), one.appoint);
    }
}

TEST(Guild, RefusalsChangeNothing) {
    constexpr int64_t REFUSED = 1037;
    Guildsman client;
    client.veteran();
    client.answer(faction::MSG_FACTION_INFO_RESP{.returncode = REFUSED})
        .answer(faction::MSG_FACTION_MEMBER_RESP{.returncode = REFUSED});
    EXPECT_EQ(myGuild().name, "掌灯会");
    EXPECT_FALSE(GuildCache->members().empty());

    client.world().answer(chat::MSG_CHAT_CHANNEL_RESP{.returncode = REFUSED});
    EXPECT_FALSE(
        client.press("Button_hall").press("Button_recruit").press("Button_release").told(495 /*招募信息已发布*/));
    client.shut("UIGuildSetJoinNeed").world().answer(faction::MSG_FACTION_EXIT_RESP{.returncode = REFUSED});
    client.press("Button_retreat").press("Button_Sure");
    EXPECT_FALSE(g_outGuild);
    client.shut("UIGuildMain").open("UIGuildlSelectHeader", Value::list({1})).advance(.5).sent();
    EXPECT_EQ(client.press("Button_func").sent().find("EXIT"), std::string::npos) << "a vice leader hands nothing over";
    client.shut("UIGuildlSelectHeader");

    client.world().answer(player::MSG_PLAYER_TRICK_RESP{.returncode = REFUSED});
    client.press("Button_skill").press("Button_activate").sent();
    EXPECT_NE(client.press("Button_activate").sent().find("TRICK_REQ"), std::string::npos) << "it can be tried again";
}
