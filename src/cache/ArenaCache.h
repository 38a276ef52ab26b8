#pragma once
#include "cache/goal.h"
#include "cache/ranked.h"
#include "cache/report.h"
#include "frame/state.h"
#include "proto/arena.h"

// Where the player and the others stand in the arena or in one of its tournaments. A row's value is its score.
struct Standing {
    int64_t myRank = 0, myScore = 0;
    int64_t myPraise = 0, praisednum = 0;  // received and given
    std::vector<Ranked> ArenaMaininfo;     // the best three
    std::vector<Ranked> ArenaRankList;

    Ranked ownRow() const { return {.place = myRank, .value = myScore, .praise = myPraise}; }
};

// The ranked arena.
struct ArenaState : Listener, Standing {
    int64_t starTime = 0;                 // the first midnight of its week; 0 before the server has told it
    int64_t battlejump = 0;               // 1: the server lets the player skip its battles
    std::vector<arena::Rodeo> ArenaRank;  // the rivals, weakest first
    std::vector<Report> ArenaLog;         // newest first

    // The last challenge.
    std::optional<PlayerCard> other;
    int64_t playerLastScore = 0, otherScore = 0, otherOldScore = 0;

    ArenaState();
    int64_t dayOfWeek(int days) const;  // the midnight so many days after starTime
    int64_t freeChallenges() const;     // that are left today
    std::vector<Goal> boxes() const;    // earned by attacks; without their rewards
    bool attacked() const { return _isAtk || _beattacked.value_or(false); }
    void sawRecords();

private:
    bool _isAtk = false;
    std::optional<bool> _beattacked;  // while the player was away: only the first answer counts

    void initData(const arena::MSG_ARENA_INIT_RESP&);
    void challenged(const arena::MSG_ARENA_RANK_CHALLENGE_RESP&);
};
extern Module<ArenaState> ArenaCache;
