#include "cache/ItemCache.h"
#include "cache/player.h"
#include "client.h"
#include "proto/shop.h"

TEST(Confirm, LetsOkWaitAndThenAsksTheServer) {
    Client client;
    client.logIn();
    const auto buy = [] { send(shop::MSG_SHOP_SIMPLE_BUY_REQ{.configid = 1007, .num = 2}); };
    g_confirm("#C(#FF0000)2#C(#FFFFFF)张挑战券？", buy, {.rich = true, .seconds = 5});
    client.advance(0);
    EXPECT_EQ(client.text("Text_tips"), "2张挑战券？");
    for (const char* label : {"确定(5)", "确定(4)", "确定(3)", "确定(2)", "确定(1)"}) {
        EXPECT_EQ(client.text("Text_sure"), label);
        EXPECT_FALSE(client.widget("Button_Sure").touchable() || client.widget("Button_Sure").bright());
        client.advance(1);
    }
    EXPECT_EQ(client.text("Text_sure"), "确定");
    EXPECT_TRUE(client.widget("Button_Sure").bright());
    client.tap("Button_Sure").advance(.1);
    EXPECT_FALSE(client.isOpen("UISureAgain"));
    EXPECT_EQ(ItemCache->getItemCount(1007), 5);  // two more than at the beginning
}

TEST(Confirm, EveryWayOutDoesWhatItWasGiven) {
    const struct {
        Confirm how;
        const char *tap, *done;
        bool open, quit;
    } cases[] = {
        {{}, "Button_Sure", "ok", false, false},
        {{}, "Button_Close", "cancel", false, false},
        {{}, "Panel_touch", "cancel", false, false},
        {{.quit = true}, "Button_Close", "cancel", false, true},
        {{.quit = true}, "Button_Sure", "ok", false, false},
        {{.hideCancel = true}, "Panel_touch", "cancel", false, false},
        {{.hideCancel = true, .keepOpen = true}, "Panel_touch", "cancel", true, false},
        {{.hideCancel = true, .keepOpen = true}, "Button_Sure", "ok", false, false},
        {{.key = 10086, .keepOpen = true}, "Button_Close", "cancel", false, false},
    };

    for (const auto& c : cases) {
        Client client;
        std::string done;
        const auto note = [&](const char* what) {
            return [&, what] {
                EXPECT_EQ(!g_manager->screens.empty(), c.open) << "what the caller does comes behind the closing";
                done += what;
            };
        };
        Confirm how = c.how;
        how.cancel = note("cancel");
        g_confirm("?", note("ok"), how);
        client.advance(.3);
        EXPECT_EQ(client.shows("Button_Close"), !c.how.hideCancel);
        if (c.tap == std::string("Panel_touch")) {  // beside the dialog: its middle lies under it
            client.stage().touch(Touch::Began, {360, 60});
            client.stage().touch(Touch::Ended, {360, 60});
            client.advance(0);
        } else {
            client.tap(c.tap);
        }
        EXPECT_EQ(done, c.done);
        EXPECT_EQ(g_manager->quit, c.quit);
    }
}

TEST(Confirm, AnOpenDialogTakesANewQuestionAndAKeyOpensOneMore) {
    Client client;
    std::string done;
    g_manager->cause.button = &g_manager->root;
    g_confirm("一", [&] { done += "1"; }, {.sure = "离开", .close = "继续"});
    EXPECT_EQ(client.text("Text_sure") + client.text("Text_close"), "离开继续");
    g_confirm("只能确定", [] {}, {.hideCancel = true});
    g_confirm("二", [&] { done += "2"; });
    g_confirm("三", [&] { done += "3"; }, {.key = 989898989});
    EXPECT_EQ(g_manager->screens.size(), 2u);
    client.advance(.3).tap("Button_Sure");
    EXPECT_EQ(client.text("Text_tips"), "二");
    EXPECT_TRUE(client.shows("Button_Close"));
    const Point finger = client.widget("Button_Sure").centre();
    for (const Touch::Phase phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
    client.advance(0);
    EXPECT_EQ(done, "3") << "a double tap answers a question that nobody has read";
    client.advance(.4).tap("Button_Sure");
    EXPECT_EQ(done, "32");
}

TEST(Confirm, NoQuestionInAWindowOfItsOwnIsAnsweredInHaste) {
    const std::pair<const char*, const char*> questions[] = {
        {"UISureAgainCost", "Button_Sure"},  {"UITreasureSell", "Button_sure"},     {"UIResearchSure", "Button_choose"},
        {"UIShopNewBuy", "Button_Sure"},     {"UISureAgainUnloads", "Button_Sure"}, {"UIChaosTips", "Button_Sure"},
        {"UIObtainNew", "Button_again"},     {"UIResonanceUnloads", "Button_Sure"}, {"UIGuildQuit", "Button_Sure"},
        {"UISureAgainCommon", "Button_sure"}};
    for (const auto& [question, ok] : questions) {
        SCOPED_TRACE(question);
        Client client;
        const Point finger = client.logInVeteran().openSample(question).advance(.5).widget(ok).centre();
        client.tapFast(ok, 1, .05);
        EXPECT_FALSE(client.isOpen(question));
        client.openSample(question).advance(.32);
        for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
        client.advance(.8);
        EXPECT_TRUE(client.isOpen(question)) << "too soon to have read it";
        EXPECT_FALSE(client.tapFast(ok, 1).isOpen(question));
    }
}

TEST(Confirm, WhoTapsOnWhereAWindowHasOpenedNeitherSellsNorUsesUpWhatItOffersToAgreeTo) {
    const std::pair<const char*, const char*> windows[] = {
        {"UITipsCompose", "Button_compose"}, {"UITipsSell", "Button_resolve"}, {"UIMagicSeal", "Button_use"}};
    for (const auto& [window, answer] : windows) {
        SCOPED_TRACE(window);
        Client client;
        const Point finger = client.logInVeteran().openSample(window).advance(.5).widget(answer).centre();
        const auto touch = [&] {
            for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
        };
        g_manager->find(window)->close();
        client.advance(.5);
        touch();
        client.openSample(window).sent();
        for (int i = 0; i < 4; i++) {
            client.advance(.55);
            touch();
        }
        EXPECT_EQ(client.sent(), "");
    }
}

TEST(Confirm, WhatTheClientAsksByItselfTakesNobodysPlaceAndGivesItsOwnToNobody) {
    Client client;
    const auto ask = [](const char* question, bool byItself) {
        g_manager->cause.button = byItself ? nullptr : &g_manager->root;
        g_confirm(question, [] {});
    };
    ask("买吗？", false);
    ask("新版本", true);
    ask("已到账", true);
    for (const char* question : {"已到账", "新版本", "买吗？"}) {
        EXPECT_EQ(client.advance(.4).text("Text_tips"), question);
        client.tap("Button_Sure");
    }
    EXPECT_TRUE(g_manager->screens.empty());
    g_manager->cause.overtaken = true;
    ask("新版本", true);
    g_manager->cause = {};
    ask("买吗？", false);
    EXPECT_EQ(g_manager->screens.size(), 2u);
}

TEST(Confirm, ThePlainOneRunsOkOnEveryWayOutWhenTheLineIsLost) {
    for (const bool lost : {false, true}) {
        Client client;
        std::string done;
        g_openDlgWithName("UISureAgainCommon")
            .setData({{"des", "#C(#FF0000)阿强"},  // a player's name
                      {"callBack", [&] { done += "ok"; }},
                      {"cancelBack", [&] { done += "cancel"; }},
                      {"connectFail", lost}});
        EXPECT_EQ(client.advance(.3).text("Text_des"), "#C(#FF0000)阿强");
        client.tap("Button_cancel");
        EXPECT_EQ(done, lost ? "ok" : "cancel");
    }
}

TEST(SureTips, NamesThingsByKindAsTheyAreCalled) {
    Client client;
    int agreed = 0;
    const auto thing = [](int type, const char* name) {
        return Value{{"Quality", 4}, {"name", name}, {"_type", type}};
    };
    client.open("UISureTips",
                Value::list({Value::list({thing(1, "木剑"), thing(999, "#C(#FF0000)月砂"), thing(1, "铁甲")}),
                             [&] { agreed++; }}));
    EXPECT_EQ(client.widget("ListView_1").cells(), 2);
    EXPECT_EQ(client.text("ListView_1[0]/Text_des"), "#C(#FF0000)月砂");
    EXPECT_EQ(client.text("ListView_1[1]/Text_des"), "木剑,铁甲");
    client.advance(.3).tap("Button_sure");
    EXPECT_EQ(agreed, 1);
    EXPECT_FALSE(client.isOpen("UISureTips"));
}

TEST(SureAgainCost, PaysOrShowsWhereToGetIt) {
    for (const int diamonds : {200, 199}) {
        Client client;
        g_player.diamond = diamonds;
        client.open("UISureAgainCost", sampleOf("UISureAgainCost")).advance(.3).tap("Button_Sure");
        EXPECT_EQ(client.sent(), diamonds == 200 ? "MSG_RESONATE_GRID_REQ configid: 7" : "");
        EXPECT_EQ(client.isOpen("UIGetAway"), diamonds == 199);
    }
}
