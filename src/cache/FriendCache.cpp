#include "cache/FriendCache.h"

#include <algorithm>

#include "cache/player.h"
#include "cache/town_dots.h"
#include "frame/durations.h"
#include "tables/task.h"

Module<FriendState> FriendCache;
static const TownDot townDot("UIFriend", RedDot::Number, [] { return FriendCache->reddotFriendMain(); });

template <class List>
static auto* among(List& players, int64_t id) {
    const auto found = std::find_if(players.begin(), players.end(), [id](auto& one) { return one.id == id; });
    return found == players.end() ? nullptr : &*found;
}

static bool drop(FriendState::Players& players, int64_t id) {
    const size_t before = players.size();
    players.erase(std::remove_if(players.begin(), players.end(), [id](auto& one) { return one.id == id; }),
                  players.end());
    return players.size() != before;
}

FriendState::FriendState() {
    using namespace nfriend;
    on([this](const MSG_NFRIEND_LIST_RESP& answer) { initFriendData(answer); });
    on([this](const MSG_NFRIEND_RECOMMEND_RESP& answer) { myFriendFindList = answer.player; });
    on([this](const MSG_NFRIEND_UPDATE_RESP& push) { updateFriend(push.player); });
    on([this](const MSG_NFRIEND_DO_APPLY_RESP& answer) { updateFriend(answer.player); });
    on([this](const MSG_NFRIEND_DELETE_RESP& push) { removeFriend(push.playerid, push.ftype); });
    on([this](const MSG_NFRIEND_REMOVE_RESP& answer) { removeFriend(answer.playerid, answer.ftype); });
    on([this](const MSG_NFRIEND_PRESENT_RESP& answer) {
        for (const int64_t id : answer.friendid)
            for (Players* list : {&myFriendData, &giftFriend})
                if (nfriend::Friend* given = among(*list, id)) given->present = 1;
        presentnum = answer.presentnum;
    });
    on([this](const MSG_NFRIEND_GETPRESENT_RESP& answer) {
        for (const int64_t id : answer.friendid) drop(giftFriend, id);
        getpresentnum = answer.getpresentnum;
    });
}

FriendState::Players* FriendState::listOf(int64_t kind) {
    Players* const lists[] = {&myFriendData, &myBlackList, &giftFriend, &myApplyList};
    return kind >= Friend && kind <= Applicant ? lists[kind] : nullptr;
}

void FriendState::initFriendData(const nfriend::MSG_NFRIEND_LIST_RESP& answer) {
    for (const Kind kind : {Friend, Blacklisted, Gift, Applicant}) listOf(kind)->clear();
    presentnum = answer.presentnum;
    getpresentnum = answer.getpresentnum;
    for (const nfriend::Friend& one : answer.player)
        if (Players* list = listOf(one.ftype)) list->push_back(one);
}

void FriendState::updateFriend(const nfriend::Friend& told) {
    if (!told.id || told.id == g_player.id) return;
    for (const Kind kind : {Blacklisted, Gift, Applicant})  // an update of a friend doesn't remove his waiting gift
        if (kind != told.ftype && !(kind == Gift && told.ftype == Friend)) drop(*listOf(kind), told.id);
    if (told.ftype == Blacklisted || told.ftype == Gift) forgetApplication(told.id);
    if (Players* list = listOf(told.ftype)) {
        nfriend::Friend* const known = among(*list, told.id);
        (known ? *known : list->emplace_back()) = told;
    }
}

void FriendState::removeFriend(int64_t playerid, int64_t kind) {
    if (kind == Applicant) drop(myApplyList, playerid);
    const bool gift = kind == Friend && drop(giftFriend, playerid);
    const bool listed = (kind == Friend || kind == Blacklisted) && drop(*listOf(kind), playerid);
    if (gift || listed) forgetApplication(playerid);
}

void FriendState::forgetApplication(int64_t playerid) {
    myApplyedList.erase(std::remove(myApplyedList.begin(), myApplyedList.end(), playerid), myApplyedList.end());
}

bool FriendState::isFriendList(int64_t playerId) const { return among(myFriendData, playerId); }
bool FriendState::isInBlackList(int64_t playerId) const { return among(myBlackList, playerId); }

bool FriendState::isInAppList(int64_t playerId) const {
    return std::find(myApplyedList.begin(), myApplyedList.end(), playerId) != myApplyedList.end();
}

std::string FriendState::getFriendName(int64_t playerId) const {
    const nfriend::Friend* found = among(myFriendData, playerId);
    return found ? found->name : "";
}

int64_t FriendState::collectLimit() {
    constexpr int64_t FROM_FRIENDS = 2;
    const List steps = g_tab<TAB_Gift>(FROM_FRIENDS)->u_Reward;  // entries {number of gifts, drop id}
    return int64_t(steps[0][0]) + int64_t(steps[1][0]);
}

std::vector<int64_t> FriendState::nextToGiveTo(int64_t now) const {
    const auto absence = [now](const nfriend::Friend& one) {
        return !one.offtime || one.offtime > now - DAY ? 0 : one.offtime > now - 3 * DAY ? 1 : 2;
    };
    Players friends = myFriendData;
    std::stable_sort(friends.begin(), friends.end(), [&](const nfriend::Friend& a, const nfriend::Friend& b) {
        return absence(a) != absence(b) ? absence(a) < absence(b) : a.power > b.power;
    });
    std::vector<int64_t> ids;
    for (const nfriend::Friend& one : friends)
        if (one.present != 1 && presentnum < GIFTS_A_DAY - int64_t(ids.size())) ids.push_back(one.id);
    return ids;
}

FriendState::Players byLastSeen(FriendState::Players players, bool reversed) {
    const auto seen = [](const nfriend::Friend& one) { return one.offtime ? one.offtime : INT64_MAX; };
    std::stable_sort(players.begin(), players.end(), [&](const nfriend::Friend& a, const nfriend::Friend& b) {
        return reversed ? seen(a) < seen(b) : seen(a) > seen(b);
    });
    return players;
}
