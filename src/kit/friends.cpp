#include "kit/friends.h"

#include "cache/ChatCahe.h"
#include "cache/FriendCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "tables/global_value.h"

void applyAsFriend(const PlayerCard& card, Fn accepted) {
    if (int64_t(FriendCache->myFriendData.size()) >= globalValue(MOST_FRIENDS))
        return g_showTipsById(1886 /*好友数量已达上限*/);
    if (g_player.friend_apply_count >= globalValue(MOST_FRIEND_APPLICATIONS))
        return g_showTipsById(1885 /*今日的好友申请次数已用完*/);
    const auto remember = [id = card.id, accepted] {
        if (!FriendCache->isInAppList(id)) FriendCache->myApplyedList.push_back(id);
        if (accepted) accepted();
    };
    g_submit(nfriend::MSG_NFRIEND_APPLY_REQ{.playerid = card.id, .instance = card.instance}, remember);
}

bool withinLevelGap(const PlayerCard& card) {
    const int64_t gap = globalValue(STRANGER_LEVEL_GAP);
    if (g_player.lv + gap >= card.level) return true;
    g_showTipsById(1186 /*对方等级高出你%s级以上，…*/, {gap});
    return false;
}

bool openPrivateChat(const PlayerCard& card) {
    if (!withinLevelGap(card)) return false;
    ChatCahe->beginConversation(card);
    g_closeDlgWithName("UIChat");
    turnChatTo(card);
    return true;
}

void turnChatTo(const PlayerCard& card) {
    g_openDlgWithName("UIChat", DlgManager::_window, {{"index", 4}, {"id", {{"id", card.id}, {"name", card.name}}}});
}
