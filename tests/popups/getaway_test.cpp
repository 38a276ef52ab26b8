#include "cache/player.h"
#include "client.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "practice/role.h"

static std::string names(Client& client) {
    std::string all;
    for (int i = 0; i < client.widget("ListView_get_away").cells(); i++)
        all += client.text("ListView_get_away[" + std::to_string(i) + "]/Text_name") + " ";
    return all;
}

TEST(GetAway, ShowsTheWaysThatAreOpenFirstAndGoesThere) {
    Client client;
    client.logIn();
    client.role().player.lv = 3;  // source 15 opens at level 4, source 1 is recommended
    client.advance(0).open("UIGetAway", Value::list({1001})).advance(.3);
    EXPECT_EQ(names(client), "通关关卡 研究所 快速作战 ");
    EXPECT_FALSE(client.widget("ListView_get_away[2]/Button_go").bright());
    client.tap("ListView_get_away[2]/Button_go");
    EXPECT_EQ(client.toasts(), "4级开启");
    EXPECT_TRUE(client.isOpen("UIGetAway"));
    client.role().player.lv = 8;
    client.advance(0);
    g_openDlgWithName("UIMainHome", DlgManager::_ui);
    client.tap("UIGetAway/ListView_get_away[1]/Button_go");
    EXPECT_TRUE(client.isOpen("UICity"));  // the city opens behind the place
    EXPECT_FALSE(client.isOpen("UIGetAway"));
}

TEST(GetAway, SaysWhenAnItemComesFromNowhere) {
    const auto nowhere = g_tabSrc<TAB_Item>([](const TAB_Item& row) { return !row.u_SourceID.size(); });
    Client client;
    g_openGetAway(nowhere.at(0)->id);
    EXPECT_FALSE(client.isOpen("UIGetAway"));
    EXPECT_EQ(client.toasts(), g_getStrById(312 /*%s不足*/, {nowhere.at(0)->s_Name}));
}

TEST(GetAway, OffersResearchForTheStarThatIsMissing) {
    const struct {
        int item, star;
        const char* names;
    } cases[] = {{11202, 5, "召唤 研究所 "}, {11202, 2, "召唤 "}, {11202, 4, "召唤 "}, {4101, 5, "商店 "}};

    for (const auto& c : cases) {
        Client client;
        g_player.lv = 30;
        client.open("UIGetAway", Value::list({c.item, {{"star", c.star}}}));
        EXPECT_EQ(names(client), c.names);
    }
    Client client;
    client.open("UIGetAway", Value::list({3070}));
    EXPECT_FALSE(client.isOpen("UIGetAway"));  // comes from nowhere
}

TEST(ItemTip, StandsBesideTheWidget) {
    const struct {
        float x, y;
        bool above, fromItsLeft;
    } cases[] = {{20, 300, true, true}, {580, 1140, false, false}};

    for (const auto& c : cases) {
        Client client;
        Node& widget = client.stage().root.add(std::make_unique<Node>());
        widget.setSize(120, 120).setPosition(c.x, c.y);
        client.advance(0);
        g_openItemTip(widget, 1003);
        const Node& board = client.advance(.3).widget("Image_bg");
        EXPECT_FLOAT_EQ(board.position().y, c.above ? c.y + 130 : c.y - board.size().height - 10);
        EXPECT_FLOAT_EQ(board.position().x, c.fromItsLeft ? c.x : c.x + 120 - board.size().width);
    }
}
