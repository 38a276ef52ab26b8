#include "cache/FriendCache.h"
#include "cache/player.h"
#include "client.h"
#include "kit/players.h"

using namespace nfriend;

TEST(Friends, PushesMovePlayersBetweenTheListsAndLeaveAGiftWaiting) {
    Client client;
    client.answer(MSG_NFRIEND_LIST_RESP{
        .player = {{.id = 2}, {.id = 2, .ftype = 2}, {.id = 3, .ftype = 3}, {.id = 4, .ftype = 5}}});
    EXPECT_EQ(FriendCache->reddotFriendMain(), 2);
    client.answer(MSG_NFRIEND_UPDATE_RESP{.player = {.id = 2, .lv = 9}})
        .answer(MSG_NFRIEND_UPDATE_RESP{.player = {.id = 3}});
    EXPECT_EQ(FriendCache->myFriendData.size(), 2u);
    EXPECT_EQ(FriendCache->myFriendData[0].lv, 9);
    EXPECT_EQ(FriendCache->reddotGiftNum(), 1);
    client.answer(MSG_NFRIEND_REMOVE_RESP{.playerid = 2});
    EXPECT_EQ(FriendCache->reddotFriendMain(), 0);
}

TEST(Friends, GiftsGoToTheActiveAndStrongUntilTheDayHasTen) {
    Client client;
    const int64_t now = g_server_time;
    client.answer(MSG_NFRIEND_LIST_RESP{.presentnum = 7,
                                        .player = {{.id = 2, .power = 900, .offtime = now - 4 * 86400},
                                                   {.id = 3, .power = 800, .offtime = now - 2 * 86400},
                                                   {.id = 4, .power = 10},
                                                   {.id = 5, .power = 20, .offtime = now - 3600},
                                                   {.id = 6, .power = 999, .present = 1}}});
    EXPECT_EQ(FriendCache->nextToGiveTo(now), (std::vector<int64_t>{5, 4, 3}));
}

TEST(Friends, LastSeen) {
    Client client;
    const int64_t now = g_getAppointTimestamp(0, 0, 12, 9, 3, 2026);
    setServerTime(now);
    const std::pair<int64_t, const char*> cases[] = {
        {299, "刚刚"}, {300, "5分钟前"}, {3600, "1小时前"}, {86400, "1天前"}, {3 * 86400, "3月6日"}};
    for (const auto& [ago, text] : cases) EXPECT_EQ(lastSeenText(now - ago, now), text);
}

TEST(Friends, RefusalsLeaveGiftsAndApplicationsOpen) {
    Client client;
    client.open("UIFriend")
        .answer(MSG_NFRIEND_LIST_RESP{.getpresentnum = 69,
                                      .player = {{.id = 2}, {.id = 2, .ftype = 2}, {.id = 3, .ftype = 2}}});
    client.tap("Button_friendly").answer(MSG_NFRIEND_PRESENT_RESP{.returncode = 1019});
    EXPECT_FALSE(client.widget("Button_friendly").grey());
    client.toasts();
    client.sent();
    client.tap("Button_myfriend_2").tap("Button_getaway");
    EXPECT_EQ(client.toasts() + client.sent(), g_getStrById(1692 /*今日领取次数已达上限*/));

    client.open("UIFriendFind").answer(MSG_NFRIEND_RECOMMEND_RESP{.player = {{.id = 9}}});
    client.tap("Button_add_friend").answer(MSG_NFRIEND_APPLY_RESP{.returncode = 1019});
    EXPECT_TRUE(client.widget("Button_add_friend").bright());
    client.tap("Button_add_friend").answer(MSG_NFRIEND_APPLY_RESP{});
    EXPECT_EQ(client.text("Text_add_friend"), g_getStrById(917 /*已申请*/));
    EXPECT_EQ(g_player.friend_apply_count, 1);
}

TEST(Friends, AllGiftsAreThoseThatWereNotAskedForAMomentAgo) {
    Client client;
    client.logInVeteran().enterCity().open("UIFriend").advance(.4).tap("Button_myfriend_2").answersAfter(1);
    EXPECT_GT(FriendCache->reddotGiftNum(), 2);
    for (const char* button : {"ListView_gift[0]/Button_heart", "ListView_gift[1]/Button_heart", "Button_getaway"})
        client.tap(button).advance(.4);
    client.advance(2);
    EXPECT_EQ(FriendCache->reddotGiftNum(), 0);
}

TEST(Friends, ADayWithFriendsAndTheNext) {
    Client client;
    client.logInVeteran().enterCity();
    EXPECT_GT(client.widget("Button_system_UIFriend").dot().number, 0);
    const size_t friends = FriendCache->myFriendData.size(), applicants = FriendCache->myApplyList.size();
    const int64_t points = g_player.friend_gift, gifts = FriendCache->reddotGiftNum();
    client.tap("Button_system_UIFriend").advance(.4).tap("ListView_myfriend[0]/Button_friendly").advance(.1);
    client.tap("Button_myfriend_2").tap("Button_getaway").advance(.1);
    EXPECT_EQ(g_player.friend_gift, points + 10 + 10 * gifts);
    client.tap("Button_myfriend_3").tapFast("ListView_apply[0]/Button_accept_apply", 2);
    EXPECT_EQ(FriendCache->myApplyList.size(), applicants - 1) << "the next one, who slid under a double tap";
    client.tap("Button_clickaccept").advance(.1);
    EXPECT_EQ(FriendCache->myFriendData.size(), friends + applicants);
    EXPECT_FALSE(client.widget("Button_system_UIFriend").dot().on);

    client.tap("Button_myfriend_1").tap("Button_giveaway").advance(.1);
    EXPECT_EQ(FriendCache->presentnum, 10);
    client.skipTo("00:01").advance(1.2);
    EXPECT_EQ(FriendCache->presentnum, 0);
    EXPECT_EQ(FriendCache->reddotGiftNum(), 10);
    client.tap("Button_friend_delete")
        .tap("ListView_myfriend[0]/Button_delete")
        .advance(.4)
        .tap("Button_Sure")
        .advance(.1);
    client.logInAnew();
    EXPECT_EQ(FriendCache->myFriendData.size(), friends + applicants - 1);
}
