// Somebody taps on without looking at what he has got.
#include "client.h"
#include "practice/world.h"
#include "tables/common.h"

// How many of these requests nine taps send.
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
    } cases[] = {{"UIActivityDivine", "Button_one", "MSG_ACTIVITY_DIVINATION_REQ"},  // for an item
                 {"UIActivityWishHero", "Button_ten", "MSG_ACTIVITY_OPERATION_REQ"},
                 {"UIGold", "Button_cost", "MSG_ACTIVITY_GETGOLD_REQ"},          // for diamonds
                 {"UITower", "Button_raiding", "MSG_TOWER_FASTCHALLENGE_REQ"}};  // an attempt
    for (const auto& one : cases)
        for (const double pause : {.15, .2, .28, .35}) {
            SCOPED_TRACE(one.screen + (" every " + std::to_string(pause)));
            Client client;
            client.logInVeteran().role().give({{DIAMONDS, 5000}});
            client.advance(.1).openSample(one.screen).advance(1);
            EXPECT_EQ(sentInHaste(client, one.button, one.request, pause), 1);
        }
}
TEST(Haste, RaisesALevelWithEachTap) {
    if (Client::sparse) return;  // its answers are late, and what is awaited isn't asked for again
    Client client;
    client.logInVeteran().openSample("UIMyHero").advance(1);
    EXPECT_EQ(sentInHaste(client, "Button_lv_up", "MSG_HERO_UP_LV_REQ", .15), 9);
}
