#include "app/friend/friend_row.h"
#include "cache/FriendCache.h"
#include "frame/frame.h"
#include "kit/friends.h"
#include "tables/global_value.h"

// Finds players to make friends with: recommended by the server, or searched by name.
class UIFriendFind : public UIBase {
    FriendState::Players players;
    bool answered = false;

    void onInit() override {
        nodes["Button_find"].onTap([this] { findPlayer(); });
        nodes["TextField_find"].onEnter([this] { findPlayer(); });
        nodes["Button_refresh"].onTap([] { refresh(); });
        on([this](const nfriend::MSG_NFRIEND_RECOMMEND_RESP& answer) { drawFindListView(answer.player); });
        on([this](const nfriend::MSG_NFRIEND_FIND_PLAYER_RESP& answer) { drawFindListView(answer.player); });
        drawOn<nfriend::MSG_NFRIEND_UPDATE_RESP>();
        drawUI();
        refresh();
    }

    static void refresh() { send(nfriend::MSG_NFRIEND_RECOMMEND_REQ{}); }

    void findPlayer() {
        const std::string& name = nodes["TextField_find"].text();
        if (name.empty()) return g_showTipsById(298 /*请输入玩家名字*/);
        send(nfriend::MSG_NFRIEND_FIND_PLAYER_REQ{.playername = name});
    }

    void drawFindListView(const FriendState::Players& found) {
        players = found;
        answered = true;
        drawUI();
        nodes["ListView_friend"].scrollTo(0);
    }

    void drawUI() override {
        nodes["Text_friend_num"].setText(
            {g_getStrById(286 /*好友数量：*/), FriendCache->myFriendData.size(), "/", globalValue(MOST_FRIENDS)});
        nodes["Image_no_list"].setVisible(answered && players.empty());
        nodes["ListView_friend"].fill(players, [this](Node& row, const nfriend::Friend& player) {
            drawFriend(row, player, !g_is_ios_check);
            const bool applied = FriendCache->isInAppList(player.id);
            row["Text_add_friend"].setText(g_getStrById(applied ? 917 /*已申请*/ : 285 /*加为好友*/));
            row["Button_add_friend"].setBright(!applied).onTap([this, applied, card = readPlayer(player)] {
                if (!applied) applyAsFriend(card, bound([this] { drawUI(); }));
            });
        });
    }
};
SCREEN(UIFriendFind)
