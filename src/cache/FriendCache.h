#pragma once
#include "frame/state.h"
#include "proto/nfriend.h"

// Friends, their waiting gifts, applicants and the blacklist. A player can stand in several of the lists.
struct FriendState : Listener {
    enum Kind : int64_t { Friend, Blacklisted, Gift, Applicant };  // ftype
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
    std::string getFriendName(int64_t playerId) const;  // "" for who is no friend

    static int64_t collectLimit();                         // gifts a day
    std::vector<int64_t> nextToGiveTo(int64_t now) const;  // the most active and strongest that the day's gifts reach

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

// Who is online first, then the most recently seen; `reversed` begins with the longest absent.
FriendState::Players byLastSeen(FriendState::Players, bool reversed = false);
