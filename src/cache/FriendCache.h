#pragma once
#include "frame/state.h"
#include "proto/nfriend.h"

// Friends, their waiting gifts, applicants and the blacklist. A player can stand in several of the lists.
struct FriendState : Listener {
    enum Kind : int64_t { Friend, Blacklisted, Gift, Applicant };  // values of `ftype`
    using Players = std::vector<nfriend::Friend>;
    static constexpr int64_t GIFTS_A_DAY = 10;

    Players myFriendData, myBlackList, giftFriend, myApplyList;
    Players myFriendFindList;                   // the last recommendation
    std::vector<int64_t> myApplyedList;         // players who have been asked to be friends
    int64_t presentnum = 0, getpresentnum = 0;  // gifts given and collected today

    FriendState();
    bool isFriendList(int64_t playerId) const;
    bool isInBlackList(int64_t playerId) const;
    bool isInAppList(int64_t playerId) const;
    std::string getFriendName(int64_t playerId) const;  // "" if the player isn't a friend

    static int64_t collectLimit();  // gifts a day
    // Whom to give today's remaining gifts to: friends who were online lately first, then the strongest.
    std::vector<int64_t> nextToGiveTo(int64_t now) const;

    int64_t reddotGiftNum() const { return int64_t(giftFriend.size()); }
    int64_t reddotApplyNum() const { return int64_t(myApplyList.size()); }
    int64_t reddotFriendMain() const { return reddotGiftNum() + reddotApplyNum(); }

private:
    Players* listOf(int64_t kind);  // null for an unknown one
    void initFriendData(const nfriend::MSG_NFRIEND_LIST_RESP&);
    void updateFriend(const nfriend::Friend&);
    void removeFriend(int64_t playerid, int64_t kind);
    void forgetApplication(int64_t playerid);
};

extern Module<FriendState> FriendCache;

// Players who are online come first, then those who left most recently. `reversed` turns the order around.
FriendState::Players byLastSeen(FriendState::Players, bool reversed = false);
