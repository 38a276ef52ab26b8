#pragma once
#include "cache/goal.h"
#include "cache/ranked.h"
#include "cache/report.h"
#include "frame/state.h"
#include "proto/arena.h"

// Ranks and scores of the player and others, in the arena or one of its tournaments. A Ranked's `value` is the score.
struct Standing {
    int64_t myRank = 0, myScore = 0;
    int64_t myPraise = 0, praisednum = 0;  // received and given
    std::vector<Ranked> ArenaMaininfo;     // the best three
    std::vector<Ranked> ArenaRankList;

    Ranked ownRow() const { return {.place = myRank, .value = myScore, .praise = myPraise}; }
};

// The ranked arena.
struct ArenaState : Listener, Standing {
    int64_t starTime = 0;                 // midnight at the start of the arena's week; 0 until the server has sent it
    int64_t battlejump = 0;               // 1: the server lets the player skip its battles
    std::vector<arena::Rodeo> ArenaRank;  // the rivals, weakest first
    std::vector<Report> ArenaLog;         // newest first

    // The last challenge.
    std::optional<PlayerCard> other;
    int64_t playerLastScore = 0, playerScore = 0, otherScore = 0, otherOldScore = 0;

    ArenaState();
    int64_t dayOfWeek(int days) const;  // midnight, `days` days after starTime
    int64_t freeChallenges() const;     // free challenges left today
    std::vector<Goal> boxes() const;    // reward boxes for attacks; their `rewards` stay empty
    bool attacked() const { return _isAtk || _beattacked.value_or(false); }
    void sawRecords();

private:
    bool _isAtk = false;
    std::optional<bool> _beattacked;  // attacked while the player was away, as the first answer said

    void initData(const arena::MSG_ARENA_INIT_RESP&);
    void challenged(const arena::MSG_ARENA_RANK_CHALLENGE_RESP&);
};

extern Module<ArenaState> ArenaCache;
