#include "app/mainhome/chat_row.h"
#include "battle/make_battle.h"
#include "cache/FightCache.h"
#include "cache/FriendCache.h"
#include "cache/GuildCache.h"
#include "cache/fight.h"
#include "cache/owned.h"
#include "cache/player.h"
#include "client.h"
#include "frame/gains.h"
#include "frame/game_user_default.h"
#include "kit/friends.h"
#include "kit/rich_text.h"
#include "kit/share.h"
#include "practice/people.h"
#include "pretend.h"
#include "tables/fight.h"

namespace {
constexpr int64_t ME = 1, PARTNER = 7;

chat::MSG_CHAT_CHANNEL_RESP said(int64_t sender, int64_t channel, const std::string& words,
                                 const std::string& param = "") {
    return {.chat = {.playerid = sender,
                     .name = "晨羽",
                     .channel = channel,
                     .context = words,
                     .param = param,
                     .create_time = g_server_time,
                     .targerid = sender == ME ? PARTNER : ME}};
}

std::string lastRow(Client& client, const char* list, const char* widget) {
    return Words{list, "[", client.widget(list).cells() - 1, "]/", widget}.text;
}

class Chat : public testing::Test {
protected:
    Client client;

    Chat() {
        g_player.id = ME;
        g_player.lv = 40;
        g_player.vipLv = 1;
    }

    void flood(int64_t channel, int lines) {
        for (int i = 0; i < lines; i++) {
            const auto line = said(100 + i, channel, "灯火");
            deliver(typeOf(&line).id, encode(typeOf(&line), &line));
        }
        client.advance(0);
    }
};
}  // namespace

TEST_F(Chat, WhatALineBecomes) {
    constexpr int NONE = -1;

    const struct {
        int64_t channel;
        const char *context, *param;
        int kind;
    } cases[] = {{1, "#C(#5F4A2F)#05#你好", "", ChatRow::Face},
                 {1, "#100#", "", ChatRow::Text},
                 {1, "#99999999#看#8002#", "", ChatRow::Item},
                 {1, "#99999999999999999999999#", "", ChatRow::Text},
                 {1, "达成了|12", "", ChatRow::Achievement},
                 {5, "达成了|12", "", ChatRow::Text},
                 {6, "招人", "", ChatRow::Recruitment},
                 {1, "", R"({"_type":1,"data":{"configid":11407}})", ChatRow::Hero},
                 {1, "", R"({"_type":1,"data":{"context":"来打"}})", ChatRow::GuildCall},
                 {1, "", R"({"_type":3,"data":{"atk_name":"a@b"}})", ChatRow::Battle},
                 {1, "", R"({"_type":4,"context":"招人"})", ChatRow::GuildInvitation},
                 {1, "", R"(#8002#@{"configid":8002})", ChatRow::Item},
                 {1, "", R"(a@b@{"configid":8002})", NONE},
                 {1, "", R"({"_type":7,"data":{}})", NONE},
                 {1, "", R"({"_type":1,"data":[[]]})", NONE},
                 {1, "", "nonsense", NONE},
                 {5, "", "", NONE}};

    for (const auto& one : cases) {
        const auto row =
            createChatInfo(std::make_shared<ChatLine>(ChatLine{said(2, one.channel, one.context, one.param).chat}));
        EXPECT_EQ(row ? int(row->kind) : NONE, one.kind) << one.context << one.param;
    }
}

TEST_F(Chat, OtherPlayersBringNoMarkupAndBreakNoRow) {
    const std::string tags = "#I(T0)res/a.png#N(E)7#C(#FF0000)", share = tableToStr(tags);
    for (auto line : {said(2, 1, "#C(#5F4A2F)" + tags).chat, said(2, 6, tags).chat, said(2, 1, "#8002#").chat,
                      said(2, 1, "", R"({"_type":3,"data":{"atk_name":)" + share + "}}").chat,
                      said(2, 1, "", R"({"_type":3,"data":{"server_type":2,"str":)" + share + "}}").chat}) {
        line.name = tags;
        for (const auto& run : richText(createChatInfo(std::make_shared<ChatLine>(ChatLine{line}))->text))
            EXPECT_TRUE(run.picture.empty() && !run.node) << line.context << line.param;
    }
    const Value clear{{"server_type", 2}, {"str", "#C(#FFFFFF)第#C(#F6B23C)5#C(#FFFFFF)层"}};
    const auto shared = said(2, 1, "", tableToStr({{"_type", ShareBattle}, {"data", clear}})).chat;
    EXPECT_EQ(createChatInfo(std::make_shared<ChatLine>(ChatLine{shared}))->text, "第5层");
    auto huge = said(2, 1, std::string(5000, '\n') + "x");
    huge.chat.name = std::string(900, 'W');
    client.open("UIChat").answer(huge);
    EXPECT_LT(client.widget("ListView_world").cell(0)->size().height, 400);
}

TEST_F(Chat, OnlyASentLineStartsTheCooldown) {
    client.open("UIChat").tap("Button_send_chat").type("TextField_content", " \u3000").tap("Button_send_chat");
    EXPECT_EQ(client.toasts(), g_getStrById(323 /*请输入聊天内容*/) + "\n" + g_getStrById(323 /*请输入聊天内容*/));
    EXPECT_EQ(GameUserDefault::getString("1lastWordTime"), "");
    client.type("TextField_content", "你好").tap("Button_send_chat");
    EXPECT_NE(client.sent().find("#C(#5F4A2F)你好"), std::string::npos);
    client.tap("Button_back").open("UIChat");
    EXPECT_EQ(client.text("Text_send_chat"), "10s");
    client.tap("TextField_content").stage().typeText("再来");
    client.stage().key(Key::Enter);
    client.advance(0);
    EXPECT_EQ(client.toasts(), g_getStrById(325 /*说话太快了，休息一下吧*/));
    client.skip(10).tap("Button_send_chat");
    EXPECT_NE(client.sent(), "");
}

TEST_F(Chat, GatesSayWhyThePlayerCannotSpeak) {
    const struct {
        int64_t page, level, stage, vip;
        std::string notice;
    } cases[] = {{2, 9, 99, 9, g_getStrById(1890 /*%s级开启该频道*/, {10})},
                 {2, 10, 19, 0, g_getStrById(2238 /*通关%s关或贵族%s可以发言*/, {20, 1})},
                 {2, 10, 20, 0, ""},
                 {1, 10, 59, 0, g_getStrById(2238 /*通关%s关或贵族%s可以发言*/, {60, 1})},
                 {4, 10, 99, 0, g_getStrById(3205 /*贵族%s可以发言*/, {1})},
                 {5, 40, 99, 9, g_getStrById(328 /*系统频道不能发言*/)},
                 {6, 34, 99, 9, g_getStrById(1890 /*%s级开启该频道*/, {35})},
                 {6, 35, 0, 1, ""}};

    for (const auto& one : cases) {
        g_player.lv = one.level;
        g_player.levelid = one.stage;
        g_player.vipLv = one.vip;
        client.open("UIChat", {{"index", one.page}});
        EXPECT_EQ(client.shows("Text_can_say") ? client.text("Text_can_say") : "", one.notice);
        EXPECT_EQ(client.shows("Panel_input"), one.notice.empty());
        g_closeDlgWithName("UIChat");
    }
}

TEST_F(Chat, ItOpensWhereLinesAreUnreadAndAnEmptyPageTakesALine) {
    client.answer(said(2, 1, "一")).answer(said(2, 1, "二")).answer(said(2, 1, "二")).answer(said(2, 7, "三"));
    EXPECT_EQ(ChatCahe->reddotUnreadAllNum(), 3);
    client.open("UIChat");
    EXPECT_TRUE(client.shows("ListView_province"));
    EXPECT_EQ(client.widget("Button_world").dot().number, 2);
    client.tap("Button_crossing").answer(said(2, 2, "四"));
    EXPECT_EQ(client.widget("ListView_crossing").cells(), 1);
    EXPECT_EQ(ChatCahe->reddotUnreadAllNum(), 2);
}

TEST_F(Chat, WhatWasSaidWithoutAConnectionIsListedOnceItIsBack) {
    client.open("UIChat", {{"index", 2}}).answer(chat::MSG_CHAT_INIT_RESP{.chat = {said(2, 1, "你好").chat}});
    EXPECT_EQ(client.widget("ListView_world").cells(), 1);
}

TEST_F(Chat, AGuildsLinesEndWithTheMembership) {
    const auto join = [this](int64_t guild) {
        client.answer(
            player::MSG_PLAYER_UPDATE_RESP{.player = {.id = ME, .lv = 40, .levelid = 20, .factionid = guild}});
    };
    join(5);
    client.answer(said(2, 3, "你好"));
    EXPECT_EQ(ChatCahe->reddotUnreadAllNum(), 1);
    join(0);
    EXPECT_EQ(ChatCahe->reddotUnreadAllNum(), 0);
    EXPECT_TRUE(ChatCahe->chatAllInfo.empty());
    join(6);
    client.open("UIChat", {{"index", 3}}).type("TextField_content", "今晚打副本");
    join(0);
    EXPECT_EQ(client.text("TextField_content"), "") << "the world channel would get it";
}

TEST_F(Chat, ALineCountsOnThePageThatShowsItAndAnOwnOneNowhere) {
    client.answer(said(2, 6, "招人")).answer(said(ME, 1, "分享")).open("UIChat", {{"index", 1}});
    EXPECT_EQ(client.widget("Button_world").dot().number, 1);
    EXPECT_FALSE(client.widget("Button_system").dot().on);
    EXPECT_EQ(client.tap("Button_world").widget("ListView_world").cells(), 2);
    g_closeDlgWithName("UIChat");
    g_player.lv = 10;  // recruitment begins at 18, the world page at 10
    EXPECT_FALSE(client.open("UIChat", {{"index", 2}}).shows("Image_can_not_say"));
}

TEST_F(Chat, AFloodStaysBounded) {
    flood(1, 60);
    flood(6, 60);
    flood(2, 80);
    flood(77, 150);
    flood(5, 300);
    EXPECT_EQ(ChatCahe->chatAllInfo.size(), 280u);
    EXPECT_EQ(ChatCahe->chatPrivateAllInfo.size(), 200u);
    EXPECT_EQ(ChatCahe->reddotUnreadChalNum({1, 6}), 100);
    client.open("UIChat", {{"index", 2}});
    flood(1, 1000);
    EXPECT_LE(client.widget("ListView_world").cells(), 300);
    EXPECT_LT(client.widget("ListView_world").children.size(), 25u);
    EXPECT_TRUE(client.shows(lastRow(client, "ListView_world", "Image_head")));
}

TEST_F(Chat, CrossServerLinesWaitWhileOlderOnesAreRead) {
    flood(2, 40);
    client.open("UIChat", {{"index", 1}}).widget("ListView_crossing").scrollTo(0);
    client.advance(0).answer(said(2, 2, "新"));
    EXPECT_EQ(client.widget("ListView_crossing").cells(), 40);
    client.widget("ListView_crossing").showRow(39);
    EXPECT_EQ(client.advance(.1).widget("ListView_crossing").cells(), 41);
}

TEST_F(Chat, APickedRuneOutlastsArrivingLinesAndOpensAsARune) {
    Pretended details("UITipsRunes");
    const int64_t rune = g_tabSrc<TAB_Item>([](const TAB_Item& row) { return row.ButtonType == BT_RUNE; })[0]->id;
    client.answer(item::MSG_ITEM_BAG_RESP{.item = {{.id = 5, .configid = rune, .count = 1, .score = 77}}});
    client.open("UIChat").tap("Button_look").advance(.3).tap("Button_other").tap("ListView_item[0]");
    g_closeDlgWithName("UITipsRunes");
    std::string param;
    onSend = [&](const MessageType&, const void* request) {
        param = static_cast<const chat::MSG_CHAT_CHANNEL_REQ*>(request)->param;
    };
    client.answer(said(2, 1, "插话")).advance(.5).tap("Button_send_chat").answer(said(ME, 1, "", param));
    client.tap("ListView_world[1]/Image_bg");
    EXPECT_EQ(details.opened, 2);
    EXPECT_EQ(details.args["netData"].to<item::Item>()->score, 77);
}

TEST_F(Chat, ABlacklistedPartnerBlocksOnlyThePrivatePage) {
    client.answer(nfriend::MSG_NFRIEND_UPDATE_RESP{.player = {.id = PARTNER, .ftype = 1}});
    turnChatTo({.id = PARTNER, .name = "晨羽"});
    client.advance(.3).type("TextField_content", "喂").tap("Button_send_chat");
    EXPECT_EQ(client.toasts(), g_getStrById(1971 /*对方在你的黑名单中*/));
    client.tap("Button_world").tap("Button_send_chat");
    EXPECT_NE(client.sent(), "");
}

TEST_F(Chat, AChosenPartnerIsInSightAndOnlyHisLinesCountAsRead) {
    flood(5, 9);
    turnChatTo({.id = 108, .name = "晨羽"});
    for (const int64_t partner : {100, 107, 108})
        EXPECT_EQ(ChatCahe->getPrivateInfo(partner)->info[0]->isnew, partner != 108) << partner;
    client.advance(.3).tap("Button_world").tap("Button_private").tap("ListView_private_list[7]");
    EXPECT_FALSE(client.shows("ListView_private_list[7]/Image_mask"));
    client.tap("Button_world").tap("Button_private");
    EXPECT_FALSE(client.shows("ListView_private_list[7]/Image_mask")) << "still chosen";
}

TEST_F(Chat, ADeletionRemovesTheConversationThatWasAskedFor) {
    client.answer(said(7, 5, "甲")).skip(1).answer(said(8, 5, "乙")).open("UIChat");
    client.hold("ListView_private_list[1]", .6)
        .tap("ListView_private_list[1]/Button_del")
        .advance(.4)
        .tap("Button_Sure");
    EXPECT_EQ(client.sent(), "MSG_CHAT_DELETE_REQ playerid: 7");
    client.advance(.3).tap("ListView_private_list[0]").answer(chat::MSG_CHAT_DELETE_RESP{});
    EXPECT_TRUE(!ChatCahe->getPrivateInfo(7) && ChatCahe->getPrivateInfo(8));
}

TEST_F(Chat, HistoryBelongsToItsRoleAndDoesNotDouble) {
    const chat::MSG_CHAT_INIT_RESP told{
        .chatlist = {{.chatlist = {said(PARTNER, 5, "在吗").chat}, .playerid = PARTNER}}};
    ChatCahe->reloadLocalChatInfo();
    client.answer(told).answer(said(2, 1, "你好"));
    EXPECT_TRUE(ChatCahe->getPrivateInfo(PARTNER)->info[0]->isnew);
    g_player.id = 2;
    ChatCahe->reloadLocalChatInfo();
    EXPECT_TRUE(ChatCahe->chatAllInfo.empty() && ChatCahe->chatPrivateAllInfo.empty());
    g_player.id = ME;
    ChatCahe->reloadLocalChatInfo();
    client.answer(told);
    EXPECT_EQ(ChatCahe->chatAllInfo.size(), 1u);
    EXPECT_EQ(ChatCahe->getPrivateInfo(PARTNER)->info.size(), 1u);
}

TEST_F(Chat, ACrossServerLookHoldsForOneCard) {
    const player::MSG_PLAYER_LOOK_RESP card{.playerid = 2, .name = "晨羽", .server_title = "S2"};
    client.answer(said(2, 2, "你好")).open("UIChat").tap("ListView_crossing[0]/Image_head").answer(card);
    EXPECT_EQ(client.text("Text_player_name"), "(S2)晨羽");
    EXPECT_TRUE(client.shows("Button_sparring") && !client.shows("Button_add_friend"));
    g_look_other_player(2);
    client.answer(card);
    EXPECT_TRUE(client.shows("Button_add_friend"));
}

TEST_F(Chat, ACardGivesWayToTheConversation) {
    if (marlo()) return;  // has no such button
    g_look_other_player(PARTNER);
    client.answer(player::MSG_PLAYER_LOOK_RESP{.playerid = PARTNER, .name = "晨羽"}).tap("Button_sparring_0");
    EXPECT_TRUE(client.isOpen("UIChat"));
    EXPECT_FALSE(client.isOpen("UIChatAdd")) << "it would cover a battle that is watched from the chat";
}

TEST_F(Chat, SharesWaitTheirCooldownButNotForAClockSetBack) {
    GameUserDefault::setString("worldSahre", std::to_string(deviceTime() + 5000));
    shareToChat(ShareSkin, {{"skinid", 101}});
    EXPECT_FALSE(client.advance(.3).shows("Button_guild"));
    client.tap("Button_world");
    EXPECT_NE(client.sent(), "");
    client.answer(said(2, 1, "别人的")).advance(.4).tap("Button_world");
    EXPECT_EQ(client.toasts(), g_getStrById(1424 /*分享太频繁了，请稍后再试*/));
    EXPECT_FALSE(client.answer(said(ME, 1, "", "{}")).isOpen("UIVideoShareTips"));
}

TEST(ChatJourney, WordsFacesAndAFriendsReplySurviveANewLogin) {
    Client client;
    client.logInVeteran().enterCity().tap("Button_chat").advance(.4);
    const int before = client.widget("ListView_world").cells();
    client.type("TextField_content", "大家好").tap("Button_send_chat").advance(.1).skip(10);
    client.tap("Button_look").advance(.3).tap("ListView_face[4]").tap("Button_send_chat").advance(.1);
    EXPECT_TRUE(client.shows(lastRow(client, "ListView_world", "Image_face")));

    client.tap("Button_back").tap("Button_system_UIFriend").advance(.4).tap("ListView_myfriend[0]/Button_private");
    client.advance(.4)
        .type("TextField_content", "在吗")
        .tap("Button_send_chat")
        .advance(.1)
        .tap("Button_back")
        .skip(5)
        .advance(1);
    EXPECT_EQ(client.widget("Button_chat").dot().number, 1);

    client.logInAnew().enterCity().tap("Button_chat").advance(.4);
    EXPECT_EQ(client.widget("ListView_world").cells(), before + 2);
    EXPECT_EQ(client.tap("Button_private").widget("ListView_private").cells(), 2);
}

TEST(ChatJourney, WordsForAFriendStayWithHimWhenTheLineBreaks) {
    Client client;
    client.logInVeteran().enterCity().tap("Button_system_UIFriend").advance(.4);
    client.tap("ListView_myfriend[0]/Button_private").advance(.4);
    const int64_t partner = ChatCahe->chatPrivateSortInfo().front()->chatPlayerId;
    client.tap("Button_back").tap("Button_chat").advance(.4).tap("Button_private").answersAfter(1);
    client.answer(said(partner, 1, "你好"));
    client.type("TextField_content", "在吗").tap("Button_send_chat").type("TextField_content", "有话对你说");
    client.breakLine().answersAfter(0).advance(3).skip(10).advance(.1).sent();
    EXPECT_EQ(client.widget("Button_world").dot().number, 1);
    const std::string sent = client.tap("Button_send_chat").sent();
    EXPECT_NE(sent.find("有话对你说"), std::string::npos);
    EXPECT_NE(sent.find(Words{"playerid: ", partner}.text), std::string::npos);
    EXPECT_NE(sent.find("channel: 5"), std::string::npos) << sent;
}

TEST(ChatJourney, ASpeakerIsBefriendedFoughtAndAnotherSilenced) {
    Client client;
    client.logInVeteran().enterCity().tap("Button_chat").advance(.4);
    const int64_t first = ChatCahe->chatAllInfo[0]->playerid, second = ChatCahe->chatAllInfo[1]->playerid;
    const int lines = client.widget("ListView_world").cells() - 1;  // his other lines disappear, too
    client.tap("ListView_world[1]/Image_head")
        .advance(.4)
        .tap("Button_blacklist")
        .advance(.4)
        .tap("Button_Sure")
        .advance(.4);
    EXPECT_EQ(client.widget("ListView_world").cells(), lines);
    EXPECT_EQ(client.answer(said(second, 1, "还在吗")).widget("ListView_world").cells(), lines);

    client.tap("ListView_world[0]/Image_head").advance(.4).tap("Button_add_friend").advance(.1).skip(4).advance(1);
    EXPECT_TRUE(FriendCache->isFriendList(first));
    EXPECT_EQ(g_player.friend_apply_count, 1);
    EXPECT_EQ(client.tap("Button_space").advance(.4).text("Text_id"), std::to_string(first));
    g_closeDlgWithName("UISpace");
    client.tap("Button_sparring").advance(.1);
    EXPECT_TRUE(isSceneOpen(100));
    EXPECT_FALSE(client.isOpen("UIChat") || client.isOpen("UIChatAdd"));
}

TEST(Sparring, HidesTheListThatItWasAskedFromUntilItIsOver) {
    Client client;
    client.logInVeteran().enterCity().openSample("UITowerRank").advance(.5);
    const Node& list = g_manager->find("UITowerRank")->root();
    g_look_other_player(practice::people(1).at(3).id);
    client.advance(.5).tap("Button_sparring").advance(.5);
    ASSERT_TRUE(isSceneOpen(100));
    EXPECT_FALSE(list.visible()) << "it would lie over the battle";
    EXPECT_TRUE(client.shows("Button_btn_func6")) << "the bars stay";
    g_manager->findMoreAny("UILine")->closeUI();
    EXPECT_TRUE(list.visible());
}

TEST(ChatJourney, ABattleThatHidesTheChatLeavesItsButton) {
    Client client;
    client.logInVeteran().enterCity().tap("Button_chat").advance(.4);
    EXPECT_FALSE(client.shows("Button_chat"));
    playBattle(makeBattle(7, {FIGHT_TYPE_100, 9, AllFeatures}), {.type = FIGHT_TYPE_100});
    EXPECT_FALSE(client.advance(.5).shows("UIChat/Button_send_chat"));
    EXPECT_TRUE(client.tap("Button_chat").advance(.5).shows("UIChat/Button_send_chat"));
}

TEST(ChatJourney, OneTapClosesTheRewardsThatArriveWhileThePlayerTypes) {
    Client client;
    client.logInVeteran().enterCity().tap("Button_chat").advance(.4).tap("TextField_content");
    g_award({{.configid = 1003, .count = 10}});
    EXPECT_FALSE(client.advance(1).tap("UIReward/Panel_touch").isOpen("UIReward"));
}
