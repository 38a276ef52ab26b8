#include "kit/back.h"

#include "client.h"
#include "proto/mail.h"

TEST(Back, DecidesNothingForThePlayer) {
    for (const char* edition : {"", "marlo"}) {
        Client client(edition);
        client.logInVeteran().enterCity();
        const Value read = Value::list({std::make_shared<mail::Mail>(mail::Mail{.id = 7, .readed = true})});
        for (const auto& [screen, args] : {std::pair("UIMailReward", read),
                                           {"UIMyHeroSkillUp", sampleOf("UIMyHeroSkillUp")},
                                           {"UIHeroRaceArray", {}},
                                           {"UILose", sampleOf("UILose")},
                                           {"UISupportFinish", sampleOf("UISupportFinish")},
                                           {"UIMagicMagically", sampleOf("UIMagicMagically")},
                                           {"UIActivitySupportOver", {}},
                                           {"UIWelfareFund", sampleOf("UIWelfareFund")}}) {
            client.open(screen, args).advance(1).sent();
            goBack();
            client.advance(.5);
            EXPECT_FALSE(client.isOpen(screen)) << screen;
            EXPECT_FALSE(client.isOpen("UISureAgain") || client.isOpen("UILine") || client.isOpen("UIStronger"))
                << screen;
            EXPECT_EQ(client.sent().find("DELETE"), std::string::npos);
            g_manager->cleanAll();
            client.enterCity();
        }
    }
}

TEST(Back, LeavesASummonOnceItIsRevealed) {
    Client client("marlo");
    client.logInVeteran().enterCity();
    client.open("UICallShow", {{"heroconfigIds", Value::list({22516})}, {"callType", 1}, {"callIndex", 2}}).advance(.3);
    goBack();
    EXPECT_FALSE(client.advance(.3).isOpen("UISureAgain"));
    EXPECT_TRUE(client.isOpen("UICallShow"));
    g_closeDlgWithName("UICallShow");
    client.openSample("UIObtainNew").advance(1);
    goBack();
    EXPECT_FALSE(client.advance(.5).isOpen("UIObtainNew"));
}

TEST(Back, LeavesABattleAsItsButtonDoes) {
    Client client;
    client.logInVeteran().enterCity().open("UIMythBoss");
    for (const char* widget : {"Button_fight", "Button_line", "Button_battle"}) client.advance(.5).tap(widget);
    ASSERT_TRUE(client.advance(1).isOpen("UIFight"));
    goBack();
    EXPECT_FALSE(client.advance(.5).isOpen("UISureAgain") || client.isOpen("UIFight"));
    EXPECT_TRUE(client.isOpen("UIMythBoss"));
}

TEST(Back, LeadsToTheLogin) {
    Client client;
    client.open("UILoginMain");
    for (const char* screen : {"UIRole", "UILogin"}) {
        client.open(screen).advance(2).stage().focus(nullptr);
        goBack();
        client.advance(.5);
        EXPECT_FALSE(client.isOpen(screen) || client.isOpen("UISureAgain"));
        EXPECT_TRUE(client.isOpen("UILoginMain"));
    }
}

TEST(Back, ClosesNothingThatHasJustComeUp) {
    Client client;
    client.logIn().enterCity().open("UIMail").advance(1);
    for (const char* newcomer : {"UIReward", "UISureAgain"}) {
        client.openSample(newcomer).advance(.1);
        goBack();
        EXPECT_TRUE(client.advance(.6).isOpen(newcomer)) << "nobody has seen it yet";
        goBack();
        EXPECT_FALSE(client.advance(.4).isOpen(newcomer));
        EXPECT_TRUE(client.isOpen("UIMail"));
    }
}

TEST(Back, ClosesTheUppermostAndAsksBeforeTheGameEnds) {
    Client client;
    client.logIn().enterCity();
    const auto back = [&] {
        goBack();
        client.advance(.5);
    };
    client.open("UIMail").advance(.5).open("UIArenaBuy", {{"buyid", 1007}}).advance(.5);
    back();
    EXPECT_FALSE(client.isOpen("UIArenaBuy"));
    EXPECT_TRUE(client.isOpen("UIMail"));
    back();
    EXPECT_FALSE(client.isOpen("UIMail") || client.isOpen("UISureAgain"));
    client.tap("Button_btn_func8").advance(.5);
    EXPECT_FALSE(client.isOpen("UICity"));
    back();
    EXPECT_TRUE(client.isOpen("UICity"));
    back();
    EXPECT_EQ(client.text("UISureAgain/Text_tips"), g_getStrById(728 /*确定退出游戏吗？*/));
    back();
    EXPECT_FALSE(client.isOpen("UISureAgain") || g_manager->quit);
    back();
    client.tap("Button_Sure");
    EXPECT_TRUE(g_manager->quit);
}

TEST(Back, ClosesWhatHasOpenedWithinAPageBeforeThePage) {
    Client client("marlo");
    client.logInVeteran().enterCity();

    const struct {
        const char *screen, *opener, *part;
    } cases[] = {{"UIArena", "Button_arena_2", "Panel_arena_2"},
                 {"UILucky", "Button_look_more", "Panel_probability"},
                 {"UIOpenSystem", "ListView_sys[0]/Image_func_icon", "Panel_tips"},
                 {"UISpace", "Panel_touchRegion", "Panel_region_show"},
                 {"UIMaze", "Button_att_add", "Panel_buff"},
                 {"UIMyHero", "Button_all", "Image_all_show"},
                 {"UIRisks", "Button_privilege", "Panel_privilege_tips"},
                 {"UIPlayerSpriteInfo", "Button_help", "Panel_attr"},
                 {"UIActivityFund", "Image_pull_bg", "Panel_province_show"},
                 {"UIActivityArtifact", "Button_place", "Panel_landmark"}};

    for (const auto& [screen, opener, part] : cases) {
        client.openSample(screen).advance(1).tap(opener).advance(.5);
        EXPECT_TRUE(client.shows(part)) << screen;
        goBack();
        client.advance(.5);
        EXPECT_TRUE(client.isOpen(screen) && !client.shows(part)) << screen;
        goBack();
        EXPECT_FALSE(client.advance(.5).isOpen(screen)) << screen;
    }
    client.open("UIGuildRed").advance(1).tap("Button_rob").advance(.5).tap("ListView_rob[0]").advance(3);
    for (const bool shown : {true, false}) {  // first closes only what has opened within the panel
        goBack();
        client.advance(.5);
        EXPECT_EQ(client.shows("Panel_red_show"), shown);
    }
    EXPECT_TRUE(client.isOpen("UIGuildRed"));
}

TEST(Back, EntersNoBuildingOfTheTown) {
    Client client;
    client.logInVeteran().enterCity();
    client.stage().setSize({960, 1280});
    for (const float way : {0.f, -340.f, 340.f}) {
        if (way != 0) client.drag("UICity/Button_call", way, 0).advance(1);
        goBack();
        EXPECT_TRUE(client.advance(.5).isOpen("UISureAgain"));
        g_closeDlgWithName("UISureAgain");
    }
}
