// A phone's line: an answer takes seconds, the line breaks, and the player doesn't wait for either.
#include "../adventure/adventurer.h"
#include "../fight/as_edited.h"
#include "../heroes/growing.h"
#include "../ladder/hub.h"
#include "../views.h"
#include "app/login/reentry.h"
#include "cache/AdventureCache.h"
#include "cache/DispatchCache.h"
#include "cache/RechargeCache.h"
#include "cache/ZoneCache.h"
#include "cache/fight.h"
#include "frame/frame_after.h"
#include "frame/gains.h"
#include "frame/network.h"
#include "platform/widgets/unsaid.h"
#include "practice/fight.h"
#include "practice/people.h"
#include "practice/rules/vip.h"
#include "proto/activity.h"
#include "proto/chat.h"
#include "proto/login.h"
#include "proto/mail.h"
#include "proto/ranking.h"
#include "proto/recharge.h"
#include "proto/shop.h"
#include "proto/tower.h"
#include "tables/campaign.h"
#include "tables/common.h"
#include "tables/fight.h"
#include "tables/player.h"

static constexpr int64_t TICKET = 1007;

namespace {
// Has five buttons that open pages: two with the answer to `submit`, one with the answer to `send`, one at once, and
// one that is hidden until its answer arrives.
struct UITestHall : UIBase {
    void addDoor(const char* name, float y, const Fn& open) {
        Node& door = _root.add(std::make_unique<Node>(Node::Kind::Button));
        door.name = name;
        door.setSize(200, 100).setPosition({100, y}).onTap(open);
    }

    void onInit() override {
        _root.setFill();
        addDoor("Button_map", 300,
                [this] { submit(shop::MSG_SHOP_INIT_REQ{}, [] { g_openDlgWithName("UITestMap", DlgManager::_ui); }); });
        addDoor("Button_list", 500, [this] {
            submit(ranking::MSG_RANKING_INFO_REQ{.rank = 1}, [] { g_openDlgWithName("UITestList", DlgManager::_ui); });
        });
        addDoor("Button_rule", 700, [] { g_openDlgWithName("UITestRule", DlgManager::_ui); });
        addDoor("Button_mail", 900, [] { send(mail::MSG_MAIL_LOAD_REQ{}); });
        on([](const mail::MSG_MAIL_LOAD_RESP&) { g_openDlgWithName("UITestMail", DlgManager::_ui); });
        addDoor("Button_gift", 1100, [] { g_openDlgWithName("UITestGift", DlgManager::_ui); });
    }
};

struct UITestRoom : UIBase {};

struct UITestGift : UIBase {
    void onInit() override {
        submit(recharge::MSG_RECHARGE_BARGAINGIFT_REQ{}, [this] { show(); }, {.hide = true});
    }
};

// Covers the hall. It is hidden while it waits for its answer.
struct UITestOrder : UIBase {
    void onInit() override {
        Node& backdrop = _root.setFill().add(std::make_unique<Node>());
        backdrop.name = "Panel_touch";
        backdrop.setFill().onTap([this] { submit(shop::MSG_SHOP_INIT_REQ{}, {.hide = true}); });
    }
};
}  // namespace
LAYOUT(UITestHall, "")
SCREEN(UITestHall)
LAYOUT(UITestMap, "")
LAYOUT(UITestList, "")
LAYOUT(UITestMail, "")
LAYOUT(UITestRule, "")
SCREEN_AS(UITestRoom, "UITestMail")
SCREEN_AS(UITestRoom, "UITestMap")
SCREEN_AS(UITestRoom, "UITestList")
SCREEN_AS(UITestRoom, "UITestRule")
LAYOUT(UITestGift, "")
SCREEN(UITestGift)
LAYOUT(UITestOrder, "")
SCREEN(UITestOrder)

static bool isCovered() { return g_manager->root.find("LoadingImg"); }

static std::string openRooms() {
    std::string all;
    for (const UIBase* screen : g_manager->screens)
        if (screen->name().compare(0, 6, "UITest") == 0 && screen->name() != "UITestHall") all += screen->name() + " ";
    return all;
}

static int64_t tickets(practice::Role& role) { return role.held(TICKET); }

TEST(SlowLine, AnswersComeInTheirTimeAndAreLostWithTheLine) {
    Client client;
    client.logIn().enterCity();
    const int64_t first = tickets(client.role());
    client.answersAfter(2).open("UIArenaBuy", {{"buyid", TICKET}}).tap("Button_buy").advance(1.5);
    EXPECT_EQ(tickets(client.role()), first + 1);
    EXPECT_EQ(ItemCache->getItemCount(TICKET), first);
    EXPECT_TRUE(client.advance(1).isOpen("UIReward"));

    const struct {
        const char* when;
        bool breaksFirst;
        int64_t bought;
    } cases[] = {{"after the server has taken the request", false, 2}, {"before", true, 2}};

    for (const auto& [when, breaksFirst, bought] : cases) {
        SCOPED_TRACE(when);
        g_closeDlgWithName("UIReward");
        client.open("UIArenaBuy", {{"buyid", TICKET}}).advance(.7);
        if (breaksFirst) client.breakLine();
        client.tap("Button_buy");
        if (!breaksFirst) client.breakLine();
        client.advance(15);
        EXPECT_EQ(tickets(client.role()), first + bought);
        EXPECT_EQ(ItemCache->getItemCount(TICKET), first + bought);
        EXPECT_NE(client.toasts().find("请确认刚才的操作是否成功"), std::string::npos);
        g_closeDlgWithName("UIArenaBuy");
    }
}

namespace {
struct Purchase {
    const char *screen, *button;
    Value args;
    int64_t coin, price;
};

const Purchase ticket{"UIArenaBuy", "Button_buy", {{"buyid", TICKET}}, DIAMONDS, 50};
const Purchase tenHeroes{"UICall", "Button_call_ten", {}, SENIOR_SCROLL, 10};

// If a player pays on a bad line, he tries again until he is told the result.
class Paying : public testing::Test {
protected:
    std::optional<Client> client;

    static void pass(double seconds) {
        for (; seconds > .05; seconds -= .1) g_manager->frame(.1);
    }

    static void tap(const Purchase& what) {
        UIBase* const screen = g_manager->find(what.screen);
        const auto at = screen ? placeToTouch(screen->root()[what.button]) : std::nullopt;
        for (const auto phase : {Touch::Began, Touch::Ended})
            if (at) g_manager->stage->touch(phase, *at);
    }

    bool isTold() {
        for (const char* result : {"UIReward", "UIObtain", "UICallShow"})
            if (client->isOpen(result)) return true;
        return client->toasts().find("请确认刚才的操作是否成功") != std::string::npos;
    }

    void expectOnePayment(const Purchase& what, const Fn& fails, bool leaves) {
        client.emplace().logIn().role().give({{SENIOR_SCROLL, 30}});
        client->enterCity().answersAfter(0).open(what.screen, what.args).advance(.5);
        const int64_t before = client->role().held(what.coin);
        tap(what);
        fails();
        pass(2);
        for (int tries = 0; !isTold(); pass(2)) {
            if (++tries > 12) return ADD_FAILURE() << "nobody tells him";
            if (leaves) {
                g_closeDlgWithName(what.screen);
                client->open(what.screen, what.args);
                pass(.5);
            }
            tap(what);
        }
        client->answersAfter(0);
        pass(25);
        EXPECT_EQ(client->role().held(what.coin), before - what.price);
        EXPECT_EQ(ItemCache->getItemCount(what.coin), before - what.price);
    }
};
}  // namespace

TEST_F(Paying, WhoBuysAgainForWantOfAnAnswerPaysOnce) {
    const auto answersAfter = [this](double seconds, bool onlyThis) {
        client->answersAfter(seconds);
        pass(.1);
        if (onlyThis) client->answersAfter(0);  // later answers are fast, but don't overtake this one
    };

    const struct {
        const char* line;
        Fn fails;
    } cases[] = {{"stands still for 10 seconds", [&] { answersAfter(10, true); }},
                 {"stands still for 20 seconds", [&] { answersAfter(20, true); }},
                 {"stands still for a minute", [&] { answersAfter(60, true); }},
                 {"answers after a second", [&] { answersAfter(1, false); }},
                 {"answers after 19 seconds", [&] { answersAfter(19, false); }},
                 {"breaks before the answer",
                  [&] {
                      answersAfter(1, false);
                      client->breakLine(2);
                  }},
                 {"sleeps for a minute with the phone", [&] {
                      answersAfter(1, false);
                      frameAfter(60);
                  }}};

    for (const Purchase& what : {ticket, tenHeroes})
        for (const auto& [line, fails] : cases)
            for (const bool leaves : {false, true}) {
                SCOPED_TRACE((Words{what.screen, leaves ? ", opened anew" : "", ": the line ", line}.text));
                expectOnePayment(what, fails, leaves);
            }
}

// Each purchase costs more than the one before. A question that was asked before the last answer shows an old price.
TEST_F(Paying, NobodyAgreesToThePriceOfThePurchaseBefore) {
    const struct {
        const char *screen, *page, *button;
    } cases[] = {{"UISupremeFight", "Button_normal", "Panel_normal/Button_add"},
                 {"UISupremeFight", "Button_champion", "Panel_champion/Button_add"},
                 {"UIAllHeroFight", "", "Button_add_last"}};

    for (const auto& [screen, page, button] : cases) {
        SCOPED_TRACE(button);
        // Both competitions are open on day 19 to whoever has begun on a Tuesday.
        client.emplace().skipTo("tue 12:00").logInVeteran().skipToSeasonDay(19).logInAnew();
        practice::addVipCount(client->session(), PEAK_TRIES, 1);
        client->enterCity().advance(1);
        g_manager->cleanUp(DlgManager::_window);
        client->openSample(screen).advance(1);
        if (*page) client->tap(page).advance(1);
        const int64_t before = client->answersAfter(4).role().player.diamond;
        client->tap(button).advance(.5).tap("UISureAgain/Button_Sure").advance(1.5).tap(button).advance(1);
        EXPECT_TRUE(client->isOpen("UISureAgain"));
        client->advance(2);
        EXPECT_FALSE(client->isOpen("UISureAgain"));
        EXPECT_EQ(client->role().player.diamond, before - 50);
    }
}

TEST_F(Paying, AQuestionAboutSomethingElseOutlivesTheAnswer) {
    client.emplace().logInVeteran().enterCity().answersAfter(4).open(ticket.screen, ticket.args).advance(.5);
    client->tap(ticket.button).open("UIFriend").advance(.5);
    client->tap("Button_friend_delete").tap("ListView_myfriend[0]/Button_delete").advance(5);
    EXPECT_TRUE(client->isOpen("UIReward") && client->isOpen("UISureAgain"));
}

TEST_F(Paying, WhoOrdersForMoneyAgainPaysOnce) {
    client.emplace().logInVeteran().enterCity().openSample("UIRechargeTitle").advance(1).answersAfter(4).sent();
    for (int orders = 0; orders < 2; orders++)
        client->tap("UIRechargeTitle/Button_race").tap("UISureAgain/Button_Sure").advance(1);
    const std::string sent = client->sent(), order = "MSG_RECHARGE_PRACTICE_PAY_REQ";
    EXPECT_NE(sent.find(order), sent.npos);
    EXPECT_EQ(sent.find(order), sent.rfind(order)) << sent;
}

// One: only this request gets no answer. OneAndTheBag: nor does one request for the bag. All: no request gets an
// answer, but the server still sends other messages.
TEST_F(Paying, WhatTheServerNeverAnswersHasFailed) {
    enum Lacks { One, OneAndTheBag, All };

    for (const Lacks lacks : {One, OneAndTheBag, All}) {
        SCOPED_TRACE(lacks);
        const bool none = lacks == All;
        client.emplace().logIn().enterCity().answersAfter(0);
        std::string ended;
        const auto ask = [&ended](int64_t ranking) {
            g_submit(ranking::MSG_RANKING_INFO_REQ{.rank = ranking}, [&ended] { ended += "answered "; },
                     {.undo = [&ended] { ended += "failed "; }});
        };
        if (!none) ask(1);
        const auto line = onSend;
        onSend = nullptr;
        ask(2);
        if (!none)
            onSend = [&, asked = 0](const MessageType& type, const void* message) mutable {
                if (&type != &typeOf<item::MSG_ITEM_BAG_REQ>() || asked++ || lacks == One) line(type, message);
            };
        NetWorkManager::sharedInstance().reconnected = [&] {
            onSend = line;
            loginAutoEnter();
        };
        for (int seconds = 0; seconds < (lacks == OneAndTheBag ? 32 : 26); seconds++) {
            if (lacks == OneAndTheBag) send(mail::MSG_MAIL_LOAD_REQ{});  // he plays on
            client->session().push(chat::MSG_CHAT_CHANNEL_RESP{});
            pass(1);
        }
        onSend = line;
        EXPECT_EQ(ended, none ? "failed " : "answered failed ");
        EXPECT_EQ(client->toasts().find("服务器没有响应") != std::string::npos, !none) << "the line is opened anew";
    }
}

TEST(SlowLine, TheGameIsCoveredFromTheLossUntilBalanceAndBagAreThere) {
    Client client;
    client.logIn().enterCity().answersAfter(1).open("UIArenaBuy", {{"buyid", TICKET}}).tap("Button_buy").breakLine(3);
    std::string covers;  // all changes of the cover
    for (int frames = 0; frames < 15 * 60; frames++) {
        g_manager->frame(1 / 60.);
        const char now = isCovered() ? '#' : '.';
        if (!covers.empty() && covers.back() == now) continue;
        covers += now;
        if (now == '#') continue;
        ASSERT_EQ(wayIn.at, Way::Playing) << "he is not back yet";
        EXPECT_EQ(g_player.diamond, client.role().player.diamond);
        EXPECT_EQ(ItemCache->getItemCount(TICKET), tickets(client.role()));
    }
    EXPECT_EQ(covers, "#.");
}

TEST(SlowLine, WhoTapsWhileTheLineIsLostSeesSoAtOnce) {
    Client client;
    client.logIn().enterCity().breakLine(3).advance(.1);
    const Node* const cover = g_manager->root.find("LoadingImg");
    ASSERT_TRUE(cover);
    EXPECT_EQ(cover->opacity(), 0) << "a short loss darkens nothing";
    client.stage().touch(Touch::Began, {360, 60});
    client.advance(0);
    EXPECT_EQ(cover->opacity(), 1);
}

TEST(SlowLine, TheWayIntoTheGameIsCoveredWithoutAGap) {
    Client client;
    client.logIn().answersAfter(1);
    wayIn.begin(Way::Login);
    send(player::MSG_PLAYER_ENTER_SECEN_REQ{});  // after its answer the client asks for the bag
    std::string covers;
    for (int frames = 0; frames < 5 * 60; frames++) {
        g_manager->frame(1 / 60.);
        const char now = isCovered() ? '#' : '.';
        if (covers.empty() || covers.back() != now) covers += now;
    }
    EXPECT_EQ(covers, ".#.");
}

TEST(SlowLine, NobodyHearsThatTheLineIsBackWhenItIsLostAgain) {
    Client client;
    client.logIn().enterCity().answersAfter(1).open("UIArenaBuy", {{"buyid", TICKET}}).tap("Button_buy").breakLine();
    for (int frames = 0; wayIn.at != Way::Bag && frames < 600; frames++) g_manager->frame(1 / 60.);
    client.advance(.1);
    for (practice::Session* one : client.world().clients()) one->breakOff();  // the line breaks before the bag arrives
    client.advance(1.5);
    EXPECT_TRUE(wayIn.leadsBack());
    EXPECT_EQ(client.toasts(), "");
    client.advance(8);
    EXPECT_NE(client.toasts().find("网络已恢复"), std::string::npos);
}

TEST(SlowLine, WhoHasDoneNothingIsNotAskedWhetherItSucceeded) {
    Client client;
    client.logIn().enterCity().answersAfter(1);
    send(item::MSG_ITEM_BAG_REQ{});  // as the client does by itself
    send(player::MSG_PLAYER_GETGUIDE_REQ{});
    client.breakLine().advance(8);
    EXPECT_EQ(wayIn.at, Way::Playing);
    EXPECT_EQ(client.toasts(), "");
}

TEST(SlowLine, WhoseOrderWentOutAfterAnEffectIsToldToLook) {
    Client client;
    client.logInVeteran().enterCity().openSample("UIEquip").tap("Button_equip").advance(1);
    client.answersAfter(20).tap("Button_compose").advance(3);
    ASSERT_NE(client.sent().find("MSG_ITEM_COMPOSE_EQUIPMENT_REQ"), std::string::npos);
    client.answersAfter(1).breakLine().advance(8);
    EXPECT_NE(client.toasts().find("请确认刚才的操作是否成功"), std::string::npos);
}

TEST(SlowLine, AWorkshopThatIsOpenedAnewGetsTheAnswerToTheSameOrder) {
    Client client;
    client.logInVeteran().enterCity().answersAfter(0);
    const auto orders = [&client] {
        client.tap("Button_compose").advance(2);
        return client.sent().find("MSG_ITEM_COMPOSE_EQUIPMENT_REQ") != std::string::npos;
    };
    client.openSample("UIEquip").tap("Button_equip").advance(1).answersAfter(9);
    EXPECT_TRUE(orders());
    g_closeDlgWithName("UIEquip");
    client.openSample("UIEquip").tap("Button_equip").advance(1);
    EXPECT_FALSE(orders()) << "he has paid for it";
    client.advance(9);
    EXPECT_TRUE(client.isOpen("UIReward"));
    g_closeDlgWithName("UIReward");
    client.tap("Button_compose");  // nothing covers it any more
}

TEST(SlowLine, NothingCoversTheGameWhileItIsPlayed) {
    Client client;
    client.logIn().enterCity().answersAfter(20).tap("Button_btn_func8");
    for (int seconds = 0; seconds < 18; seconds++) EXPECT_FALSE(client.advance(1).isOpen("UISureAgain") || isCovered());
    EXPECT_TRUE(NetWorkManager::sharedInstance().isConnected());
}

namespace {
struct Choice {
    std::vector<const char*> taps;
    const char* open;
};
}  // namespace

TEST(SlowLine, ALateAnswerOpensNothingOverWhatThePlayerHasChosenSince) {
    const Choice choices[] = {{{"Button_map"}, "UITestMap "},
                              {{"Button_map", "Button_rule"}, "UITestRule "},
                              {{"Button_map", "Button_list"}, "UITestList "},
                              {{"Button_list", "Button_map"}, "UITestMap "},
                              {{"Button_mail", "Button_rule"}, "UITestRule "},
                              {{"Button_gift", "Button_rule"}, "UITestRule "}};
    for (const double pause : {0., .5}) {
        for (const Choice& choice : choices) {
            SCOPED_TRACE(choice.open);
            Client client;
            client.logIn().enterCity().open("UITestHall").answersAfter(2);
            for (const char* door : choice.taps) client.tap(door).advance(pause);
            client.advance(3);
            EXPECT_EQ(openRooms(), choice.open);
        }
    }
}

TEST(SlowLine, APageThatThePlayerHasLeftForAnotherComesOnlyIfHeAsksAgain) {
    for (const bool again : {false, true}) {
        Client client;
        client.logIn().enterCity().open("UITestHall").answersAfter(2).tap("Button_map").tap("Button_rule").advance(.3);
        g_closeDlgWithName("UITestRule");
        if (again) client.tap("Button_map");
        client.advance(3);
        EXPECT_EQ(openRooms(), again ? "UITestMap " : "");
    }
}

TEST(SlowLine, WhoHasWonWhileTheLineWasLostMeetsTheNextFoes) {
    Client client;
    client.logInVeteran().enterCity().tap("Button_btn_func9").advance(1).tap("UIHook/Button_challenge").advance(1);
    const int64_t stage = g_player.levelid;
    client.answersAfter(1).tap("UILine/Button_challenge").breakLine();
    client.advance(15);
    ASSERT_EQ(g_player.levelid, stage + 1);
    EXPECT_EQ(client.text("UILine/Text_foename"), g_tab<TAB_Level>(stage + 2)->s_Name);
}

// Tries a mode whose scene opens again, as for the next stage, and one whose scene stays open.
TEST(SlowLine, ALineUpThatWasLostOnItsWayStillStandsInItsScene) {
    for (const int64_t type : {FIGHT_TYPE_1001, FIGHT_TYPE_2001}) {
        SCOPED_TRACE(type);
        Client client;
        client.logInVeteran().enterCity();
        if (type == FIGHT_TYPE_1001) {
            openScene({{"_type", type}});
        } else {
            g_openDlgWithName("UITowerPurgatory", DlgManager::_ui);  // waits for the same answer, and opens anew
            openScene({{"_type", type}, {"line_type", TOWER_LINEUP}, {"layer", 1}});
        }
        client.advance(1);
        const LineupShown saved = lineupIn(*FightScene::of(type));
        editByTaps(client, type);
        const LineupShown edited = lineupIn(*FightScene::of(type));
        client.breakLine().tap("UILine/Button_challenge").advance(15);
        ASSERT_TRUE(FightScene::of(type));
        EXPECT_EQ(lineupIn(*FightScene::of(type)), edited);
        EXPECT_FALSE(edited == saved);
        client.tap("UILine/Button_formation_tips");  // nothing covers it
    }
}

TEST(SlowLine, TheChatStaysAboveALineUpThatOpensAnew) {
    Client client;
    client.logInVeteran().enterCity();
    openScene({{"_type", FIGHT_TYPE_1001}});
    client.advance(1).answersAfter(2).tap("UILine/Button_challenge").tap("Button_chat").advance(.3);
    client.breakLine().advance(15);
    EXPECT_TRUE(client.shows("UIChat/Button_send_chat"));
}

TEST(SlowLine, APageThatOpensAnewStaysBelowTheLineUpWithItsPanel) {
    const auto pages = [] {
        std::string names;
        for (const auto& page : g_manager->root.children[DlgManager::_ui]->children) names += page->name + " ";
        return names;
    };
    Client client;
    client.logInVeteran().enterCity().answersAfter(6);
    g_openDlgWithName("UIArenaHigh", DlgManager::_ui, {{"_type", 5001}});
    client.advance(.3).tap("UIArenaHigh/Button_challenge").advance(.5);
    const std::string before = pages();
    client.breakLine().answersAfter(0).advance(15);
    EXPECT_EQ(pages(), before);
}

// Only the player decides whether to buy again. The open screen must show him that the first purchase has succeeded.
TEST(SlowLine, AnOpenScreenKnowsWhatWasDoneWhileTheLineWasLost) {
    Client client;
    client.skipTo("12:00").logInVeteran().enterCity().openSample("UISupremeFightNow").advance(1);
    const std::string before = client.text("Text_num");
    client.answersAfter(1).tap("Button_add").advance(.1);
    if (client.isOpen("UISureAgain")) client.tap("UISureAgain/Button_Sure");
    client.breakLine().advance(15);
    const std::string after = client.text("UISupremeFightNow/Text_num");
    EXPECT_NE(after, before);
    g_closeDlgWithName("UISupremeFightNow");
    client.openSample("UISupremeFightNow").advance(3);
    EXPECT_EQ(client.text("UISupremeFightNow/Text_num"), after);
}

TEST(SlowLine, WhatThePlayerHasTypedOutlivesALostLine) {
    for (const auto& [screen, field] : {std::pair("UIComment", "TextField_content"),
                                        {"UIFriendFind", "TextField_find"},
                                        {"UIHeroRaceHall", "TextField_3"}}) {
        SCOPED_TRACE(screen);
        Client client;
        client.logInVeteran().enterCity().answersAfter(5).openSample(screen).advance(.5);
        client.type(field, "12").breakLine().answersAfter(0).advance(15);
        EXPECT_EQ(client.text(field), "12");
    }
}

TEST(SlowLine, NothingIsOfferedThatWasGivenUpWhileTheLineWasLost) {
    for (const auto& [screen, button] :
         {std::pair("UIMyHeroRebirth", "Button_rebirth"), {"UIMyHeroSacristyReset", "Button_confirm"}}) {
        SCOPED_TRACE(screen);
        Client client;
        client.logInVeteran().enterCity().openSample(screen).advance(1);
        client.answersAfter(1).tap(button).advance(.1).breakLine().advance(15);
        EXPECT_FALSE(client.isOpen(screen));
    }
}

TEST(SlowLine, AVoteShowsThatWasCountedWhileTheLineWasLost) {
    Client client;
    client.logInVeteran().enterCity().openSample("UIComment").advance(1);
    const std::string before = client.text("ListView_comment[0]/Text_yes");
    client.answersAfter(1).tap("ListView_comment[0]/Button_yes").advance(.1).breakLine().advance(15);
    EXPECT_NE(client.text("ListView_comment[0]/Text_yes"), before);
}

// Either the answer is lost with the line, or it comes after the client has stopped waiting for it.
TEST(SlowLine, ACommentIsPostedOnceThoughItsAnswerWasMissed) {
    for (const bool lost : {true, false}) {
        SCOPED_TRACE(lost);
        Client client;
        client.logInVeteran().enterCity().openSample("UIComment").advance(1);
        const int before = client.widget("ListView_comment").cells();
        client.type("TextField_content", "很好用").answersAfter(lost ? 1 : 17).tap("Button_send_chat").advance(.1);
        if (lost) client.breakLine();
        client.advance(20).answersAfter(0);
        EXPECT_EQ(client.widget("ListView_comment").cells(), before + 1);
        if (lost) EXPECT_EQ(client.text("TextField_content"), "");
        client.tap("Button_send_chat").advance(1);
        EXPECT_EQ(client.widget("ListView_comment").cells(), before + 1) << "posted twice";
    }
}

TEST(SlowLine, AnAnswerThatWasGivenUpShowsWhenItComes) {
    Client client;
    client.logInVeteran().enterCity();
    const auto view = [&] {
        View all;
        addView(g_manager->find("UITowerTarget")->root(), all);
        return all;
    };
    client.openSample("UITowerTarget").advance(1);
    const View before = view();
    client.answersAfter(20).tap("Button_get").advance(25).answersAfter(0);
    const View after = view();
    EXPECT_NE(difference(before, after), "");
    g_closeDlgWithName("UITowerTarget");
    client.openSample("UITowerTarget").advance(1);
    EXPECT_EQ(difference(after, view()), "");
}

TEST(SlowLine, ADoubleTapMeetsNothingBelowThePopupThatHasHidden) {
    for (const bool apart : {false, true}) {
        Client client;
        client.logIn().enterCity().open("UITestHall").answersAfter(2);
        const Point finger = client.widget("Button_rule").centre();
        client.open("UITestOrder").advance(.5);
        for (int taps = 0; taps < 2; taps++) {
            for (const Touch::Phase phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
            client.advance(apart ? .5 : .2);
        }
        EXPECT_EQ(openRooms(), apart ? "UITestOrder UITestRule " : "UITestOrder ");
    }
}

TEST(SlowLine, AnImpatientTapLeavesTheRewardOpenThatComesUnderIt) {
    Client client;
    const Value won = Value::list({{{"configid", TICKET}, {"count", 1}}});
    const Point finger = client.logIn().open("UIReward", won).advance(1).widget("Button_sure").centre();
    g_closeDlgWithName("UIReward");
    client.open("UITestHall");
    const auto tap = [&] {
        for (const Touch::Phase phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
    };
    tap();
    client.advance(1).open("UIReward", won).advance(.2);
    tap();
    EXPECT_TRUE(client.advance(.5).isOpen("UIReward"));
    tap();
    EXPECT_FALSE(client.advance(.5).isOpen("UIReward"));
}

TEST(SlowLine, TheSecondTapOnADoorMeetsNothingBehindIt) {
    Client client;
    client.logInVeteran().enterCity();
    const Point finger = client.widget("UICity/Button_violent").centre();
    for (int taps = 0; taps < 2; taps++) {
        for (const Touch::Phase phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
        client.advance(.2);
    }
    EXPECT_TRUE(client.isOpen("UISeverFightMain"));
    EXPECT_FALSE(client.isOpen("UIHeroRaceMain"));
}

TEST(SlowLine, ScreensClaimNothingBeforeTheyKnowIt) {
    constexpr struct {
        const char *screen, *claim;
    } CASES[] = {{"UIMartialArtsRank", "暂无排名"}, {"UIHeroRaceMain", "暂无排名"}, {"UIMythBoss", "虚位以待"},
                 {"UITowerMessage", "暂无"},        {"UIComment", "还没有人评论"},  {"UIMazeRiddles", "暂时没有商品"},
                 {"UIGuildCopies", "=100%"},        {"UIReverse", "还可购买0次"}};
    Client client;
    client.skipTo("tue").logInVeteran().enterCity().answersAfter(2);  // on Fridays the league has no ranking
    for (const auto& [screen, claim] : CASES) {
        g_manager->cleanAll();
        client.openSample(screen);
        g_manager->frame(1);
        ASSERT_TRUE(client.isOpen(screen));
        View view;
        addView(g_manager->find(screen)->root(), view);
        for (const std::string& line : view) EXPECT_EQ(line.find(claim), line.npos) << screen << ": " << line;
    }
}

static int lanterns(const Node& node = g_manager->root) {
    int all = node.visible() && node.name == "Image_wait";
    for (const auto& child : node.children) all += node.visible() ? lanterns(*child) : 0;
    return all;
}

TEST(SlowLine, ATapIsSeenToHaveDoneSomething) {
    Client client;
    client.logIn().enterCity().open("UITestHall").answersAfter(2);
    for (const auto& [door, room] : {std::pair("Button_map", "UITestMap"), std::pair("Button_mail", "UITestMail")}) {
        client.tap(door).advance(.4);
        EXPECT_EQ(lanterns(), 1) << door;
        EXPECT_TRUE(client.advance(2).isOpen(room));
        EXPECT_EQ(lanterns(), 0);
        g_closeDlgWithName(room);
    }
}

TEST(SlowLine, APageThatOpensWithBlanksIsSeenToWait) {
    Client client;
    client.logInVeteran().skipTo("sat 12:00").logInAnew().enterCity();
    for (const auto& [page, blank] : {std::pair("UIMartialArts", true), {"UIHeroRaceMain", true}, {"UIMail", false}}) {
        client.answersAfter(2).openSample(page).advance(.5);
        EXPECT_EQ(lanterns(), blank) << page;
        client.advance(2);
        EXPECT_EQ(lanterns(), 0) << page;
        g_manager->cleanAll();
    }
}

TEST(SlowLine, WhatATapLeadsToIsPendingUntilItIsThere) {
    const bool sparse = std::exchange(Client::sparse, true);
    Client client("marlo");
    client.logInVeteran().enterCity().openSample("UIActivitySupportCard").advance(1);
    client.answersAfter(2).tap("Panel_card_3/Image_cardbg").advance(2.5);
    client.answer(activity::MSG_ACTIVITY_DELETE_RESP{.gmid = 1}).advance(.6);  // another activity ends
    EXPECT_TRUE(client.shows("Panel_card_3/Image_cardbg")) << "it turns with the record that is asked for then";
    EXPECT_EQ(lanterns(), 1);
    client.advance(2);
    EXPECT_FALSE(client.shows("Panel_card_3/Image_cardbg"));
    EXPECT_EQ(lanterns(), 0);
    Client::sparse = sparse;
}

TEST(SlowLine, AWindowComesWithItsContent) {
    Client client;
    client.logInVeteran().enterCity();
    client.answersAfter(2).open("UIFightRank").advance(1);
    EXPECT_TRUE(client.shows("UIFightRank/Image_wait") && client.shows("UIFightRank/closing_hint"));
    EXPECT_FALSE(client.shows("ListView_guild_rank"));
    client.answersAfter(0).breakLine(1).advance(.5);
    EXPECT_TRUE(isCovered());
    EXPECT_EQ(lanterns(), 1) << "that of the lost line";
    client.advance(4);
    EXPECT_TRUE(client.shows("ListView_guild_rank[0]")) << "it asks again";
    EXPECT_FALSE(client.widget("UIFightRank").find("Image_wait"));
    g_closeDlgWithName("UIFightRank");

    client.answersAfter(2).open("UIFightRank").advance(1).tap("UIFightRank/Panel_touch");
    EXPECT_FALSE(client.isOpen("UIFightRank")) << "whoever waits no longer can leave";
    client.advance(2).open("UIComment", sampleOf("UIComment")).type("TextField_content", "好");
    EXPECT_EQ(client.text("TextField_content"), "好") << "he need not wait to write";
}

TEST(SlowLine, NothingOfTheAccountThatLeftIsShownAtTheLogin) {
    Client client;
    client.logIn().enterCity().answersAfter(2);
    send(recharge::MSG_RECHARGE_PRACTICE_PAY_REQ{.product = RechargeCache->getShopList().at(0).product});
    client.advance(.5).toasts();
    send(login::MSG_LOGIN_BACK_REQ{});
    g_manager->backLogin({{"switchAcount", true}});
    client.advance(3);
    EXPECT_FALSE(client.isOpen("UIReward"));
    EXPECT_EQ(client.toasts(), "");
    EXPECT_EQ(g_player.diamond, 0);
}

TEST(SlowLine, WhatWasWonComesToWhoHasLeft) {
    const struct {
        const char* from;
        std::vector<const char*> taps;
        const char* shown;
    } cases[] = {{"UISupport", {"Button_date"}, "UISupportOneKey"},
                 {"UIShop", {"Panel_shop_item_1/Text_cost_num", "Button_Sure"}, "UIReward"},
                 {"UIMythBoss", {"Button_fight", "Button_line", "Button_battle"}, "UIFight"}};

    for (const auto& [from, taps, shown] : cases) {
        SCOPED_TRACE(from);
        Client client;
        client.logInVeteran().enterCity().open(from);
        for (const char* widget : taps) client.answersAfter(widget == taps.back() ? 2 : 0).advance(.5).tap(widget);
        g_manager->leave(Leave::ForPlace);
        EXPECT_FALSE(client.isOpen(from));
        EXPECT_TRUE(client.advance(2.5).isOpen(shown));
        if (shown == std::string("UIFight")) EXPECT_TRUE(client.tap("Button_skip").advance(.5).isOpen("UIReward"));
    }
}

TEST_F(Adventures, PartiesAreSentOffOneAfterTheOther) {
    tap("Button_btn_func9");
    tap("Button_offered");
    client.answersAfter(3);
    for (const int mission : {1, 2}) {
        tap(Words{"Button_takeover_", mission}.text);
        tap("Button_challenge");
        tap("Button_battle");
        EXPECT_FALSE(client.isOpen("UIRisksDispatch"));
    }
    tap("Button_takeover_1");
    EXPECT_FALSE(client.isOpen("UIRisksDispatch")) << "it is on its way";
    client.advance(4);
    const auto away = [](const adventure::Adventure& one) { return one.starttime && !one.heroid.empty(); };
    const auto& missions = DispatchCache->AdventureList;
    EXPECT_EQ(std::count_if(missions.begin(), missions.end(), away), 2) << "or two parties share a hero";
}

TEST(SlowLine, TheCardOfTheRivalOpensThatWasTappedLast) {
    Client client;
    enterMode(client, "sat 12:00", "ListView_fightmain[0]");
    client.answersAfter(2).tap("Panel_hero_1/Panel_hero_hold").advance(.5);
    client.tap("Panel_hero_2/Panel_hero_hold").advance(3);
    ASSERT_TRUE(client.shows("Text_my_name"));
    EXPECT_TRUE(says(client.text("Text_my_name"), ZoneCache->ZoneChallengePlayer.at(1).name));
    client.tap("Panel_touch").advance(.5);
    EXPECT_FALSE(client.isOpen("UIMartialArtsChallenge")) << "there is but one";
}

TEST_F(Adventures, TheSeatOpensThatWasTappedLast) {
    client.open("UITemple").advance(.5).answersAfter(2).tap("Panel_hero_1").advance(.5).tap("Panel_hero_2").advance(3);
    const auto second = [](const temple::Seat& seat) { return seat.pos == 2; };
    const auto& seats = AdventureCache->bosslist;
    EXPECT_EQ(client.text("UITempleBoss/Text_player_name"),
              std::find_if(seats.begin(), seats.end(), second)->info.name);
}

TEST_F(Adventures, AVeryLateAnswerIsNotThatOfTheNextSeat) {
    client.open("UITemple").advance(.5).answersAfter(20).tap("Panel_hero_1").advance(14);
    client.answersAfter(5).advance(3).tap("Panel_hero_2").advance(4);
    ASSERT_TRUE(client.isOpen("UITempleBoss"));
    EXPECT_FALSE(g_manager->find("UITempleBoss")->root().visible()) << "with the holder of the first seat";
    client.advance(2);
    const auto second = [](const temple::Seat& seat) { return seat.pos == 2; };
    const auto& seats = AdventureCache->bosslist;
    EXPECT_EQ(client.text("UITempleBoss/Text_player_name"),
              std::find_if(seats.begin(), seats.end(), second)->info.name);
}

TEST_F(Adventures, WhoeverTapsASeatAgainWaitsNoLonger) {
    client.open("UITemple").advance(.5).answersAfter(2).sent();
    for (int taps = 0; taps < 3; taps++) client.tap("Panel_hero_1").advance(.6);
    EXPECT_EQ(client.sent(), "MSG_TEMPLE_BOSSINFO_REQ pos: 1");
    EXPECT_TRUE(client.advance(.4).shows("UITempleBoss/Text_boss_name"));
}

TEST_F(Adventures, APlayersCardOpensForWhoStillWaitsForIt) {
    for (const bool waits : {true, false}) {
        client.answersAfter(0).open("UITowerPurgatory").advance(.5);
        client.answersAfter(2).tap("UITowerPurgatory/Image_head").advance(.5);
        if (!waits) g_closeDlgWithName("UITowerPurgatory");
        EXPECT_EQ(client.advance(2).isOpen("UIChatAdd"), waits);
        g_closeDlgWithName("UIChatAdd");
    }
}

TEST_F(Adventures, WhatATrialHasBroughtIsShownToWhoHasLeftItsScene) {
    client.world().answer(
        infinitetrial::MSG_INFINITETRIAL_CANCElCHALLENGE_RESP{.ctype = 1, .award = {{.configid = TICKET, .count = 1}}});
    TrialCache->cancel();
    EXPECT_TRUE(client.advance(.5).isOpen("UIReward"));
}

TEST_F(Adventures, AReplayStartsForWhoStillWaitsForIt) {
    const int64_t battle = practice::exhibition(FIGHT_TYPE_2000, practice::people(1).front().id, 5);
    const auto clears = std::make_shared<std::vector<tower::ClearLog>>(1, tower::ClearLog{.battleid = battle});
    for (const bool waits : {false, true}) {
        client.answersAfter(0).open("UITowerVideo", {{"loglist", clears}}).advance(.5);
        client.answersAfter(2).tap("Button_look").advance(.5);
        if (!waits) g_closeDlgWithName("UITowerVideo");
        EXPECT_EQ(client.advance(2).isOpen("UIFight"), waits);
    }
}

TEST_F(Growing, TheHeroIsRebornWhoWasAskedForLast) {
    const HeroPtr one = gain(FIVE_STARS, 6, 20), other = gain(FOUR_STARS, 5, 20);
    g_openDlgWithName("UIMyHero", DlgManager::_ui, {{"allDatas", Value::list({one, other})}, {"heroData", one}});
    client.advance(.4).answersAfter(2).tap("UIMyHero/Button_rebirth").advance(.4);
    client.tap("Button_right").advance(.4).tap("UIMyHero/Button_rebirth").advance(3);
    client.answersAfter(0).tap("UIMyHeroRebirth/Button_rebirth").advance(.5);
    EXPECT_EQ(one->lv, 20);
    EXPECT_EQ(other->lv, 1);
}

TEST_F(Growing, WhatAHeroReturnsIsNotWhatTheLastOneWould) {
    const HeroPtr one = gain(FIVE_STARS, 6, 60), other = gain(FOUR_STARS, 5, 20);
    const auto returns = [&] {
        View all;
        addView(client.widget("UIMyHeroRebirth/ListView_hero"), all);
        return all;
    };
    client.open("UIMyHeroRebirth", {{"heroData", other}}).advance(1);
    const View right = returns();
    g_closeDlgWithName("UIMyHeroRebirth");
    client.answersAfter(20).open("UIMyHeroRebirth", {{"heroData", one}}).advance(14).answersAfter(5).advance(3);
    client.open("UIMyHeroRebirth", {{"heroData", other}}).advance(6);
    EXPECT_EQ(difference(right, returns()), "");
}

TEST_F(Growing, TwoHeroesRiseOneAfterTheOther) {
    const HeroPtr one = gain(FIVE_STARS, 6), other = gain(FOUR_STARS, 5);
    give({{8001, 100000}, {8005, 100000}});
    g_openDlgWithName("UIMyHero", DlgManager::_ui, {{"allDatas", Value::list({one, other})}, {"heroData", one}});
    client.advance(.4).answersAfter(2).tap("Button_lv_up").tap("Button_lv_up").advance(.4);
    client.tap("Button_right").advance(.4).tap("Button_lv_up").advance(3);
    EXPECT_EQ(one->lv, 6);
    EXPECT_EQ(other->lv, 6);
}

TEST(SlowLine, NobodyReadsThatThereIsNoneBeforeTheServerHasSaidSo) {
    Client client;
    client.logInVeteran().answersAfter(1).open("UIReverse").advance(.5);
    const Node& none = client.widget("UIReverse/Text_no");
    EXPECT_TRUE(none.visible() && isUnsaid(none)) << "it says 暂无排名";

    client.open("UIAdventureTrial").tap("Text_look_hurt").advance(.1);
    EXPECT_TRUE(isUnsaid(client.widget("Panel_rank_show/Text_rank_all")))
        << "opened from a page that waits, it waits too";
    client.advance(1.5);
    EXPECT_GT(client.widget("Panel_rank_show/ListView_player").cells(), 0) << "and shows what has come meanwhile";
    for (const char* place : {"Panel_rank_show/Text_rank_all", "UIReverse/Text_no"})
        EXPECT_FALSE(isUnsaid(client.widget(place)));
}

TEST(SlowLine, NobodyReadsThatThereIsNoneWhileTheLineIsLost) {
    Client client;
    client.logInVeteran().enterCity().answersAfter(1).open("UIReverse").advance(.5).breakLine(1).advance(.5);
    EXPECT_TRUE(isUnsaid(client.widget("UIReverse/Text_no")));
    client.answersAfter(0).advance(4);
    EXPECT_GT(client.widget("UIReverse/ListView_level_rank").cells(), 0) << "it has asked again";
}
