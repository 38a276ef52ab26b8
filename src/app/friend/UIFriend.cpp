#include "app/friend/friend_row.h"
#include "cache/ChatCahe.h"
#include "cache/FriendCache.h"
#include "cache/owned.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/asked_rows.h"
#include "kit/follow.h"
#include "kit/friends.h"
#include "kit/rich_text.h"
#include "kit/tabs.h"
#include "tables/global_value.h"

using namespace nfriend;

// Friends, their gifts, applicants and the blacklist.
class UIFriend : public UIBase {
    enum Page { Friends = 1, Gifts, Applicants, Blacklist };
    Tabs tabs{nodes, [this](int64_t) { changeType(); }};
    bool deleting = false;
    AskedRows giving, collecting;

    void onInit() override {
        nodes["Button_friend_delete"].onTap([this] {
            deleting = !deleting;
            drawUI();
        });
        nodes["Button_friend_add"].onTap([] { g_openDlgWithName("UIFriendFind"); });
        nodes["Button_giveaway"].onTap([this] { give(FriendCache->nextToGiveTo(g_server_time)); });
        nodes["Button_getaway"].onTap([this] { onekeyGive(); });
        nodes["Button_clickaccept"].onTap([this] { clickaccept(true); });
        nodes["Button_clickrejection"].onTap([this] { clickaccept(false); });
        const RedDot numbered{.pushType = RedDot::Number, .dx = -10, .dy = -6};
        addReddot(
            tabs.button(Gifts), [] { return FriendCache->reddotGiftNum(); }, numbered);
        addReddot(
            tabs.button(Applicants), [] { return FriendCache->reddotApplyNum(); }, numbered);
        drawOn<MSG_NFRIEND_LIST_RESP, MSG_NFRIEND_UPDATE_RESP, MSG_NFRIEND_DELETE_RESP, MSG_NFRIEND_REMOVE_RESP,
               MSG_NFRIEND_REMOVE_BLACK_RESP, MSG_NFRIEND_DO_APPLY_RESP, MSG_NFRIEND_PRESENT_RESP,
               MSG_NFRIEND_GETPRESENT_RESP, player::MSG_PLAYER_UPDATE_RESP>();
        tabs.select(Friends);
        send(MSG_NFRIEND_LIST_REQ{});
    }

    void midnightRefresh() override { send(MSG_NFRIEND_LIST_REQ{}); }

    void onExit() override { g_closeWeekGuide(); }

    void changeType() {
        deleting = false;
        for (int page = Friends; page <= Blacklist; page++) {
            nodes[{"Panel_myfriend_", page}].setVisible(page == tabs.page());
            nodes[{"Panel_actions_", page}].setVisible(page == tabs.page());
        }
        drawUI();
    }

    void drawUI() override {
        const FriendState& state = *FriendCache;
        if (state.myFriendData.empty()) deleting = false;
        nodes["Text_friend_delete"].setText(g_getStrById(deleting ? 287 /*完成*/ : 284 /*删除好友*/));
        nodes["Text_friend_num"].setText(
            {g_getStrById(286 /*好友数量：*/), state.myFriendData.size(), "/", globalValue(MOST_FRIENDS)});
        nodes["Text_gift_num"].setText({g_getStrById(290 /*可领取礼物：*/), state.giftFriend.size()});
        nodes["Text_apply_num"].setText(
            {g_getStrById(292 /*申请数量：*/), state.myApplyList.size(), "/", globalValue(MOST_FRIEND_APPLICATIONS)});
        nodes["Text_blacklist_num"].setText(
            {g_getStrById(293 /*黑名单数量：*/), state.myBlackList.size(), "/", globalValue(MOST_BLACKLISTED)});
        for (const char* balance : {"Text_cost_coin", "Text_friendly_coin"}) showHeld(nodes[balance], FRIENDSHIP);
        nodes["Button_getaway"].setDot(!state.giftFriend.empty(), -5, -5);
        for (const char* button : {"Button_clickaccept", "Button_clickrejection"})
            nodes[button].setBright(!state.myApplyList.empty());

        const std::pair<const char*, const FriendState::Players&> lists[] = {{"ListView_myfriend", state.myFriendData},
                                                                             {"ListView_gift", state.giftFriend},
                                                                             {"ListView_apply", state.myApplyList},
                                                                             {"ListView_blacklist", state.myBlackList}};
        const auto& [list, players] = lists[tabs.page() - 1];
        nodes["Image_no_list"].setVisible(players.empty());
        nodes["Text_no_list_des"].setText(g_getStrById(294 /*还没有好友，去认识新朋友…*/ + tabs.page() - 1));
        nodes[list].fill(byLastSeen(players, deleting),
                         [this, page = tabs.page()](Node& row, const Friend& player) { setItem(row, player, page); });
    }

    void setItem(Node& row, const Friend& player, int64_t page) {
        drawFriend(row, player);
        const int64_t id = player.id;
        const bool given = player.present == 1, keeping = page == Friends && !deleting;
        const Fn friendly = [this, id, given] {
            if (given)
                g_openTips("今天已经赠送过了");
            else
                give({id});
        };
        row["Button_friendly"].setVisible(keeping).setGrey(given).onTap(friendly);
        row["Button_favor"].setVisible(page == Gifts).setGrey(given).onTap(friendly);
        row["Button_private"].setVisible(keeping).onTap([this, card = readPlayer(player)] {
            if (openPrivateChat(card)) close();
        });
        row["Button_delete"].setVisible(page == Friends && deleting).onTap([this, id] { deleteFriend(id); });
        row["Button_heart"]
            .setVisible(page == Gifts)
            .setGrey(FriendCache->getpresentnum >= FriendState::collectLimit())
            .onTap([this, id] { collect({id}); });
        row["Button_accept_apply"].setVisible(page == Applicants).setDot(true, -5, -5).onTap([this, id] {
            answerApplication(id, true);
        });
        row["Button_refuse_apply"].setVisible(page == Applicants).onTap([this, id] { answerApplication(id, false); });
        row["Button_remove"].setVisible(page == Blacklist).onTap([this, id] {
            submit(MSG_NFRIEND_REMOVE_REQ{.playerid = id, .ftype = FriendState::Blacklisted}, [] {}, {.once = true});
        });
    }

    void give(const std::vector<int64_t>& wanted) {
        if (FriendCache->presentnum >= FriendState::GIFTS_A_DAY) return g_showTipsById(1691 /*今日赠送次数已达上限*/);
        if (wanted.empty()) return g_showTipsById(1992 /*没有可赠送的好友*/);
        const std::vector<int64_t> ids = giving.others(wanted);
        if (ids.empty()) return;
        std::string whom = plainText(FriendCache->getFriendName(ids.front()));
        if (ids.size() > 1) whom += Words{"等", ids.size(), "位好友"}.text;
        const auto thank = [this, ids, whom](const MSG_NFRIEND_PRESENT_RESP& answer) {
            giving.drop(ids);
            if (answer.award.empty()) g_showTipsById(815 /*赠送成功*/);
            for (const item::Award& award : answer.award)
                g_showListTips(g_getStrById(1570 /*向%s赠送了礼物，获得%s%s*/, {whom, award.configid, award.count}));
        };
        giving.add(ids);
        submit(MSG_NFRIEND_PRESENT_REQ{.friendid = ids}, thank, {.undo = [this, ids] { giving.drop(ids); }});
    }

    void onekeyGive() {
        std::vector<int64_t> ids;
        for (const Friend& giver : FriendCache->giftFriend) ids.push_back(giver.id);
        if (ids.empty())
            g_showTipsById(306 /*没有可领取的礼物*/);
        else
            collect(ids);
    }

    void collect(const std::vector<int64_t>& wanted) {
        const std::vector<int64_t> ids = collecting.others(wanted);
        if (ids.empty()) return;
        if (FriendCache->getpresentnum > FriendState::collectLimit() - int64_t(ids.size()))
            return g_showTipsById(1692 /*今日领取次数已达上限*/);
        const auto tellGain = [this, ids](const MSG_NFRIEND_GETPRESENT_RESP& answer) {
            collecting.drop(ids);
            const std::vector<item::Award>& got = answer.award;
            if (got.empty()) g_showTipsById(814 /*领取成功*/);
            if (got.size() == 1) g_showListTips(g_getStrById(2232 /*获得%s%s*/, {got[0].configid, got[0].count}));
            if (got.size() > 1)
                g_showListTips(g_getStrById(1569 /*获得%s%s %s%s*/,
                                            {got[0].configid, got[0].count, got[1].configid, got[1].count}));
        };
        collecting.add(ids);
        submit(MSG_NFRIEND_GETPRESENT_REQ{.friendid = ids}, tellGain, {.undo = [this, ids] { collecting.drop(ids); }});
    }

    void answerApplication(int64_t id, bool agree) {
        submit(MSG_NFRIEND_DO_APPLY_REQ{.playerid = id, .agree = agree}, [] {},
               {.toast = agree ? 2015 /*你们已经是好友了*/ : 2016 /*已拒绝申请*/, .once = true});
    }

    void clickaccept(bool agree) {  // the pushes that follow change the lists
        if (FriendCache->myApplyList.empty()) return g_showTipsById(2017 /*没有好友申请*/);
        submit(MSG_NFRIEND_AUTODO_APPLY_REQ{.agree = agree}, [] {},
               {.toast = agree ? 2019 /*已同意全部申请*/ : 2018 /*已拒绝全部申请*/});
    }

    void deleteFriend(int64_t id) {
        const Fn remove = [id] {
            g_submit(MSG_NFRIEND_REMOVE_REQ{.playerid = id, .ftype = FriendState::Friend},
                     [id] { ChatCahe->removePrivatePlayerInfo(id); });
        };
        if (g_is_ios_check)
            remove();
        else
            confirm(g_getStrById(304 /*确定删除这位好友吗？*/), remove, {.rich = true});
    }
};
SCREEN(UIFriend)
