// The player keeps tapping without looking at what he has got.
#include "app/summon/reveal.h"
#include "cache/RechargeCache.h"
#include "cache/held.h"
#include "cache/player.h"
#include "client.h"
#include "frame/gains.h"
#include "practice/world.h"
#include "tables/common.h"

// Taps the button quickly. Returns how many requests of this type the client has sent.
static int sentInHaste(Client& client, const char* button, const char* request, double pause) {
    client.sent();
    const std::string sent = client.tapFast(button, 9, pause).advance(1).sent();
    int count = 0;
    for (const std::string_view line : splitText(sent, "\n")) count += line.substr(0, line.find(' ')) == request;
    return count;
}

TEST(Haste, PaysOnceForWhatItShowsAfterwards) {
    const struct {
        const char *screen, *button, *request;
    } cases[] = {{"UIActivityDivine", "Button_one", "MSG_ACTIVITY_DIVINATION_REQ"},  // costs an item
                 {"UIActivityWishHero", "Button_ten", "MSG_ACTIVITY_OPERATION_REQ"},
                 {"UIGold", "Button_cost", "MSG_ACTIVITY_GETGOLD_REQ"},          // costs diamonds
                 {"UITower", "Button_raiding", "MSG_TOWER_FASTCHALLENGE_REQ"}};  // costs an attempt

    for (const auto& one : cases)
        for (const double pause : {.15, .2, .28, .35}) {
            SCOPED_TRACE(one.screen + (" every " + std::to_string(pause)));
            Client client;
            client.logInVeteran().role().give({{DIAMONDS, 5000}});
            client.advance(.1).openSample(one.screen).advance(1);
            EXPECT_EQ(sentInHaste(client, one.button, one.request, pause), 1);
        }
}

TEST(Haste, FreeRefreshesAreHeardOnceTheirButtonIsUncovered) {
    for (const char* edition : {"", "marlo"}) {
        SCOPED_TRACE(edition);
        Client client(edition);
        client.logInVeteran().enterCity().open("UIShop").answersAfter(0).advance(1);
        const Point finger = client.widget("Button_refresh_free").centre();
        const int64_t diamonds = heldOf(DIAMONDS);
        g_award({{.configid = 1007, .count = 1}});
        client.advance(1.5).sent();
        for (int taps = 0; taps < 9; taps++) {  // the first one closes the reward
            for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
            client.advance(.5);
        }
        const std::string refresh = "MSG_SHOP_RENOVATE_REQ configid: 1";
        EXPECT_EQ(client.sent(), refresh + "\n" + refresh + "\n" + refresh);
        EXPECT_EQ(heldOf(DIAMONDS), diamonds);
    }
}

TEST(Haste, RaisesALevelAndTakesWhatIsFreeWithEachTap) {
    if (Client::sparse) return;  // its answers are late, and a pending request isn't repeated
    Client client;
    client.logInVeteran().openSample("UIMyHero").advance(1);
    EXPECT_EQ(sentInHaste(client, "Button_lv_up", "MSG_HERO_UP_LV_REQ", .15), 9);
    client.open("UIGold").advance(1);
    EXPECT_EQ(sentInHaste(client, "Button_free", "MSG_ACTIVITY_GETGOLD_REQ", .15), 3) << "all of this part of the day";
}

TEST(Haste, WhoTapsOnWhereAQuestionHasOpenedBuysNothing) {
    const std::pair<const char*, const char*> questions[] = {{"", "UISureAgain"}, {"marlo", "UIShopNewBuy"}};
    for (const auto& [edition, question] : questions)
        for (const float height : {1280.f, 1600.f}) {
            SCOPED_TRACE(question + std::to_string(height));
            Client client(edition);
            client.stage().setSize({720, height});
            client.logInVeteran().enterCity().open("UIShop").advance(1).tap("Panel_shop_item_1/Text_cost_num");
            const Point ok = client.advance(1).widget(question + std::string("/Button_Sure")).centre();
            g_closeDlgWithName(question);  // one of the shop's goods was below the dialog
            client.advance(1).sent();
            for (int taps = 0; taps < 9; taps++) {
                for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, ok);
                client.advance(.45);
            }
            EXPECT_EQ(client.sent(), "");
        }
}

TEST(Haste, PaysForNothingThatAClosedPageUncovers) {
    Client client("marlo");
    client.logInVeteran().enterCity().open("UICall").advance(1).tap("Button_recommend").advance(1);
    const Point back = client.widget("UIStronger/Button_back").centre();  // a summon button is below the page
    client.sent();
    for (int taps = 0; taps < 2; taps++) {
        for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, back);
        client.advance(.45);
    }
    EXPECT_FALSE(client.isOpen("UIStronger"));
    EXPECT_EQ(client.sent(), "");
    client.advance(1).tap("Button_call_one");
    EXPECT_NE(client.sent(), "");
}

TEST(Haste, RunsFromWhatIsFreeIntoNoPrice) {
    constexpr int64_t LAMP_OIL = 1064;

    const struct {
        const char *screen, *button;
        int64_t price;
    } cases[] = {{"UIShop", "Button_refresh_free", DIAMONDS},
                 {"UIRisks", "Button_refresh", DISPATCH_TICKET},
                 {"UITreasureFete", "Button_one", LAMP_OIL},
                 {"UIAdventureDaily", "ListView_copies[0]/Button_raiding", DIAMONDS}};

    for (const auto& one : cases)
        for (const double late : {0., .3, 1.3}) {  // some answers arrive just before a tap
            SCOPED_TRACE(one.screen + std::to_string(late));
            Client client;
            client.stage().setSize({720, 1600});
            client.logInVeteran().enterCity().openSample(one.screen).advance(1);
            const int64_t held = heldOf(one.price);
            client.answersAfter(late).sent();
            EXPECT_NE(client.tapFast(one.button, 1, .5).sent(), "");
            const Point finger = client.widget(one.button).centre();
            for (int unheard = 0; unheard < 12; unheard = client.sent().empty() ? unheard + 1 : 0) {
                for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
                client.advance(.5);
            }
            client.advance(late + .1);
            EXPECT_EQ(heldOf(one.price), held);
        }
}

TEST(Haste, BuysNoOfferThatWouldComeWhereAnotherWas) {
    Client client;
    client.stage().setSize({720, 1600});
    client.logInVeteran().enterCity().openSample("UIActivityParty").advance(1).tap("ListView_btn[3]/Button_btn");
    const int64_t diamonds = g_player.diamond;
    client.advance(1).sent();
    client.tapFast("ListView_reward[0]/Button_buy", 9, .85);
    EXPECT_NE(client.sent(), "");
    EXPECT_EQ(g_player.diamond, diamonds);
}

TEST(Haste, DrawsAgainAndAgain) {
    Client client;
    if (marlo()) return;  // this edition shows each hero first
    client.logInVeteran().enterCity().open("UICall").advance(1);
    setSkipsReveals(true);
    client.tap("Button_call_one").advance(3).sent();
    client.tapFast("UIObtain/Button_again", 9, .65);
    const std::string sent = client.sent();
    EXPECT_GT(std::count(sent.begin(), sent.end(), '\n'), 3);
}

TEST(Haste, RunsFromTicketsIntoNoDiamonds) {
    Client client;
    client.logInVeteran().enterCity().open("UIRisks").advance(1).tapFast("Button_refresh", 24, .5);
    client.role().pay({{DISPATCH_TICKET, heldOf(DISPATCH_TICKET) - 3}});
    const int64_t diamonds = g_player.diamond;
    client.advance(1).toasts();
    for (int taps = 0; taps < 16; taps++) {
        Point finger = client.widget("Button_refresh_cost").centre();  // the button moves when it shows diamonds
        if (taps > 8) finger.x += 45;                                  // a thumb strays by some millimetres
        for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
        client.advance(.5);
    }
    EXPECT_EQ(heldOf(DISPATCH_TICKET), 0);
    EXPECT_EQ(g_player.diamond, diamonds);
    EXPECT_NE(client.toasts(), "") << "he wants to know why";
    for (int calm = 0; calm < 2; calm++)
        client.advance(.7).tapFast("Button_refresh_cost", 1);  // the first tells the price
    EXPECT_LT(g_player.diamond, diamonds);
}

TEST(Haste, ReadsThePriceThatStandsWhereAMissionWasSentOff) {
    Client client;
    client.logInVeteran().enterCity().open("UIRisks").advance(1);
    const int64_t diamonds = g_player.diamond;
    client.tap("Button_takeover_1").tap("UIRisksDispatch/Button_challenge").tap("UIRisksDispatch/Button_battle");
    client.advance(1).toasts();
    EXPECT_EQ(client.tap("Button_speed").toasts(), "这次需要20钻石");
    EXPECT_EQ(g_player.diamond, diamonds);
    client.tap("Button_speed").advance(.1);
    EXPECT_EQ(g_player.diamond, diamonds - 20);
}

TEST(Haste, ChallengesNobodyWhereItWasOnlyLedTo) {
    Client client;
    client.stage().setSize({720, 1600});
    client.logInVeteran().enterCity().openSample("UIGetAway").advance(2.5).sent();
    const Point finger = client.widget("ListView_get_away[0]/Button_go").centre();
    for (int taps = 0; taps < 5; taps++) {
        for (const auto phase : {Touch::Began, Touch::Ended}) client.stage().touch(phase, finger);
        client.advance(.5);
    }
    EXPECT_TRUE(client.isOpen("UIArena"));
    EXPECT_EQ(client.sent().find("MSG_ARENA_RANK_CHALLENGE_REQ"), std::string::npos);
}

// A player who taps slowly and steadily after a summons is not protected as in haste. So no button that costs something
// may appear under his finger.
TEST(Haste, TheWayOutOfASummonsStandsBelowWhateverCosts) {
    const struct {
        const char *edition, *hero, *list;
    } editions[] = {{"", "UICallNew", "UIObtain"}, {"marlo", "UICallShow", "UIObtainNew"}};

    for (const auto& [edition, hero, list] : editions)
        for (const float height : {1280.f, 1600.f}) {
            SCOPED_TRACE(edition + std::to_string(height));
            Client client(edition);
            client.stage().setSize({720, height});
            client.logInVeteran().enterCity();
            const auto edge = [&client](const std::string& button, float side) {
                const Node& node = client.widget(button);
                return node.centre().y + side * node.size().height / 2;
            };
            client.open("UICall").advance(1);
            const float summons = edge("UICall/Button_call_ten", -1);
            client.openSample(list).advance(1);
            while (!client.shows(list + std::string("/Button_again")))  // a rare hero has a page of his own before
                if (client.isOpen(hero))
                    client.tap(hero + std::string("/Button_back")).advance(1);
                else
                    client.advance(.5);
            const float lowest = std::min(summons, edge(list + std::string("/Button_again"), -1));
            EXPECT_LT(edge(list + std::string("/Button_sure"), 1), lowest);
            client.openSample(hero).advance(3);
            EXPECT_LT(edge(hero + std::string("/Button_back"), 1), lowest);
        }
}
