// A phone's line: an answer takes seconds, the line breaks, and the player doesn't wait for either.
#include "cache/ItemCache.h"
#include "cache/player.h"
#include "client.h"
#include "frame/network.h"
#include "practice/world.h"

static constexpr int64_t TICKET = 1007;
static bool isCovered() { return g_manager->root.find("LoadingImg"); }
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
        client.open("UIArenaBuy", {{"buyid", TICKET}});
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

TEST(SlowLine, TheGameIsCoveredFromTheLossUntilBalanceAndBagAreThere) {
    Client client;
    client.logIn().enterCity().answersAfter(1).open("UIArenaBuy", {{"buyid", TICKET}}).tap("Button_buy").breakLine(3);
    std::string covers;  // each change
    for (int frames = 0; frames < 15 * 60; frames++) {
        g_manager->frame(1 / 60.);
        const char now = isCovered() ? '#' : '.';
        if (!covers.empty() && covers.back() == now) continue;
        covers += now;
        if (now == '#') continue;
        EXPECT_EQ(g_player.diamond, client.role().player.diamond);
        EXPECT_EQ(ItemCache->getItemCount(TICKET), tickets(client.role()));
    }
    EXPECT_EQ(covers, "#.");
}
TEST(SlowLine, NothingCoversTheGameWhileItIsPlayed) {
    Client client;
    client.logIn().enterCity().answersAfter(20).tap("Button_btn_func8");
    for (int seconds = 0; seconds < 18; seconds++) EXPECT_FALSE(client.advance(1).isOpen("UISureAgain") || isCovered());
    EXPECT_TRUE(NetWorkManager::sharedInstance().isConnected());
}
