#include "cache/HistoryCache.h"
#include "cache/PlayerCache.h"
#include "client.h"
#include "kit/celebrate.h"
#include "kit/loop_page_turn.h"
#include "kit/marquee.h"
#include "kit/rich_text.h"
#include "proto/chat.h"

// --- marquees ------------------------------------------------------------------------------------------------------
TEST(Marquee, WorldLinesRunInTheirOrder) {
    Client client;
    const auto tell = [&](const char* name) {
        client.answer(chat::MSG_CHAT_RACE_LAMP_RESP{.content = name, .configid = 5});
    };
    const auto line = [&] { return client.shows("Panel_line") ? client.text("Text_des") : ""; };
    tell("一");
    tell("二");
    tell("三");
    Node& label = client.widget("Text_des");
    const double width = label.parent->size().width, run = 4 * (label.size().width + width) / width;
    EXPECT_EQ(line(), "恭喜一夺得武道大会冠军！");
    client.advance(run - .1);
    EXPECT_EQ(line(), "恭喜一夺得武道大会冠军！");
    client.advance(1);  // the pause between them
    EXPECT_EQ(line(), "恭喜一夺得武道大会冠军！");
    client.advance(.2);
    EXPECT_EQ(line(), "恭喜二夺得武道大会冠军！");
    client.advance(run + 1);
    EXPECT_EQ(line(), "恭喜三夺得武道大会冠军！");
    client.advance(run);
    EXPECT_EQ(line(), "");
    tell("四");
    EXPECT_EQ(line(), "恭喜四夺得武道大会冠军！");
}

TEST(Marquee, FillsTheWorldsLinesAndKeepsPlayersTagsOut) {
    const struct {
        int64_t id;
        const char *content, *shown;
    } cases[] = {{1, "小满=11512", "恭喜小满召唤到晨羽"},
                 {5, "#C(#FF0000)红#N(E)5", "恭喜#C(#FF0000)红#N(E)5夺得武道大会冠军！"},
                 {7, "小满", "小满通关了无限之塔第"},
                 {0, "维护#C(#FF0000)十分钟", "维护十分钟"}};
    Client client;
    for (const auto& c : cases) {
        Node label(Node::Kind::Text);
        EXPECT_EQ(setRich(label, bulletinLine(c.id, c.content)).text(), c.shown);
    }
}

TEST(Marquee, NoticesTakeTurnsUntilTheyExpire) {
    Client client;
    const int64_t now = g_server_time;
    client.answer(
        player::MSG_PLAYER_BROADCAST_RESP{.list = {{.id = 1, .expiretime = now + 38, .interval = 2, .content = "一"},
                                                   {.id = 2, .expiretime = now, .content = "过期"},
                                                   {.id = 3, .expiretime = now + 15, .content = "三"}}});
    std::string seen;
    for (int i = 0; i < 600; i++) {
        if (i == 100) g_manager->leave(Leave::ForPlace);
        const std::string line = client.shows("Panel_line") ? client.text("Text_des") : "-";
        if (seen.size() < line.size() || seen.compare(seen.size() - line.size(), line.size(), line)) seen += line;
        client.advance(.1);
    }
    EXPECT_EQ(seen, "一-三一-一-一-一-一-");
    EXPECT_EQ(PlayerCache->consolePushInfo.size(), 0u);
    EXPECT_EQ(PlayerCache->consolePushInfoNoRemove.size(), 3u);
}

// --- new heroes ----------------------------------------------------------------------------------------------------
TEST(NewHero, ThreeComeOneAfterTheOther) {
    Client client;
    int calls = 0;
    HistoryCache->showNewHero = {{1, 11512}, {2, 11407}, {3, 11512}};
    g_openDlgWithName("UISpriteNew", DlgManager::_border, Value::list({{}, {}, [&calls] { calls++; }}));

    const struct {
        const char* name;
        bool unseen;
    } heroes[] = {{"晨羽", true}, {"铜齿", true}, {"晨羽", false}};

    for (const auto& hero : heroes) {
        client.advance(.5);
        EXPECT_EQ(client.text("Text_hero_name"), hero.name);
        EXPECT_EQ(client.shows("Text_unluck"), hero.unseen);
        EXPECT_EQ(calls, 0);
        client.tap("Panel_touch");
    }
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(client.isOpen("UISpriteNew"));
}

// --- levels --------------------------------------------------------------------------------------------------------
TEST(LevelUp, NamesTheNextTwoFunctions) {
    const struct {
        int64_t lv;
        const char *first, *second;
    } cases[] = {{20, "界限挑战", "援军"}, {60, "巅峰竞技", "圣纹"}, {80, "应援伙伴", ""}, {90, "", ""}};

    for (const auto& c : cases) {
        Client client;
        g_player.last_lv = c.lv - 1;
        g_player.lv = c.lv;
        client.open("UIPlayerLevelUp");
        const auto name = [&](const char* panel) {
            return client.shows(panel) ? client.text(std::string(panel) + "/Text_func_name") : "";
        };
        EXPECT_EQ(name("Panel_open_1"), c.first);
        EXPECT_EQ(name("Panel_open_2"), c.second);
        EXPECT_EQ(client.shows("Image_no_open_end"), !*c.first);
    }
}

TEST(LevelUp, AfterABattleOnlyARiseShows) {
    Client client;
    g_player.last_lv = 19;
    g_player.lv = 20;
    g_checkLevelUp();
    client.advance(.5);
    EXPECT_EQ(client.text("Panel_newfun_name_1/Text_fun_open_lv"), "25级开启");
    client.tap("Panel_guide_close");
    EXPECT_FALSE(client.isOpen("UILevelUp"));
    g_checkLevelUp();
    EXPECT_FALSE(client.isOpen("UILevelUp"));
    client.open("UIFightUp", Value::list({1000, 1250}));
    EXPECT_EQ(client.text("AtlasLabel_num") + client.text("AtlasLabel_addNum"), "1000+250");
    EXPECT_FALSE(client.advance(2).isOpen("UIFightUp"));
}

TEST(OpenSystem, ClaimsAndStaysInPlace) {
    Client client;
    g_player.lv = 6;
    g_player.funid = 0b1;
    client.open("UIOpenSystem").advance(.3);
    const auto cell = [](int i, const char* part) { return "ListView_sys[" + std::to_string(i) + "]/" + part; };
    EXPECT_EQ(client.text(cell(0, "Text_name")), "商店");
    EXPECT_EQ(client.text(cell(2, "Text_open_des")), "8级开启");
    client.tap(cell(0, "Panel_item"));
    EXPECT_EQ(client.sent(), "MSG_PLAYER_OPEN_FUN_REQ configid: 2");
    g_player.funid |= 0b10;
    client.answer(player::MSG_PLAYER_OPEN_FUN_RESP{});
    EXPECT_TRUE(client.shows(cell(0, "Image_mask")));
    EXPECT_EQ(client.tap(cell(0, "Panel_item")).sent(), "");

    client.tap(cell(2, "Image_func_icon"));
    EXPECT_TRUE(client.shows("Button_noopen") && !client.shows("Button_get"));
    client.tap("Panel_tips").advance(.4);
    EXPECT_TRUE(client.isOpen("UIOpenSystem"));
    client.tap("Panel_touch");
    EXPECT_FALSE(client.isOpen("UIOpenSystem"));
}

// --- rules ---------------------------------------------------------------------------------------------------------
TEST(Rule, ShowsARowATextOrOdds) {
    const struct {
        Value args;
        std::vector<const char*> rows;  // headings begin with "*"
    } cases[] = {
        {Value::list({17}), {"*格斗道场", "击败对手可以提升积分和排名。", "每天和每个赛季结束时，按排名发放奖励。"}},
        {Value::list({49, "一||#C(#FF0000)二"}), {"*规则说明", "一", "", "二"}},
        {Value::list({{}, ""}), {"*规则说明", ""}},
        {Value::list({"76", {}, Value::list({40, 35, 20, 5})}),
         {"*最高奖", "概率：40.00%", "*二等奖", "概率：35.00%", "*三等奖", "概率：20.00%", "*纪念奖", "概率：5.00%"}}};

    for (const auto& c : cases) {
        Client client;
        client.open("UIRule", c.args);
        ASSERT_EQ(client.widget("ListView_explain").cells(), int(c.rows.size()));
        for (size_t i = 0; i < c.rows.size(); i++) {
            const std::string cell = "ListView_explain[" + std::to_string(i) + "]/";
            const bool heading = client.shows(cell + "Panel_title");
            EXPECT_EQ((heading ? "*" : "") + client.text(cell + (heading ? "Text_title" : "Text_explain")), c.rows[i]);
        }
    }
}

namespace {
// --- the carousel --------------------------------------------------------------------------------------------------
class Carousel : public testing::Test {
protected:
    Client client;
    std::string turned;
    Node& view = client.stage().root.add(std::make_unique<Node>());

    LoopPageTurn* show(int count) {
        view.setSize(400, 200).setPosition(100, 500).setClip(true);
        client.stage().arrange();
        Node page;
        page.setSize(400, 200);
        LoopPageTurn& carousel = LoopPageTurn::on(view, {.count = count, .delay = 2, .page = &page});
        carousel.setMoveOverFunc([this](int now) { turned += std::to_string(now); });
        return &carousel;
    }

    void drag(std::vector<float> to) {
        client.stage().touch(Touch::Began, {300, 600});
        for (const float x : to) client.stage().touch(Touch::Moved, {300 + x, 600});
        client.stage().touch(Touch::Ended, {300 + (to.empty() ? 0 : to.back()), 600});
        client.advance(.4);
    }
};
}  // namespace

TEST_F(Carousel, TurnsByItself) {
    for (const auto& [count, pages] : {std::pair(3, "12312"), {2, "12121"}, {1, ""}}) {
        turned.clear();
        view.clear();
        LoopPageTurn* const carousel = show(count);
        client.advance(8.5);
        EXPECT_EQ(turned, pages);
        EXPECT_EQ(carousel->getCurPageIndex(), count == 3 ? 2 : 1);
        view.stopAll();
    }
}

TEST_F(Carousel, FollowsTheFinger) {
    LoopPageTurn* const carousel = show(3);
    client.advance(.5);

    const struct {
        std::vector<float> way;
        int page;
    } drags[] = {{{-10}, 2}, {{-60, -300}, 3}, {{10}, 2}, {{-200, -190}, 2}, {{}, 2}, {{20, 40}, 1}, {{10}, 3}};

    for (const auto& one : drags) {
        drag(one.way);
        EXPECT_EQ(carousel->getCurPageIndex(), one.page);
    }
    client.advance(1.5);
    EXPECT_EQ(carousel->getCurPageIndex(), 3);
    client.advance(.5);
    EXPECT_EQ(carousel->getCurPageIndex(), 1);
}
