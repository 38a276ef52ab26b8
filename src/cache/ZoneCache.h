#pragma once
#include <optional>

#include "cache/attempts.h"
#include "cache/ranked.h"
#include "frame/state.h"
#include "proto/zone.h"

// The weekend ladder across servers. Its counts change only with the server's answers, not at midnight.
struct ZoneState : Listener {
    int64_t myRank = 0;                    // 0: not ranked
    int64_t lastRank = 0, battleRank = 0;  // before and after the last challenge
    int64_t count = 0, buyCount = 0;       // challenges and purchases that are left today
    int64_t actorid = 0;                   // the player's id on the ladder
    std::vector<Ranked> ZoneMaininfo;      // the best three; `value` is the power
    std::vector<Ranked> ZoneRankList;
    std::vector<zone::Actor> ZoneChallengePlayer;
    std::vector<zone::ArenaLog> myLogData, otherLogData;  // newest first

    zone::MSG_ZONE_ARENA_LOOK_RESP zoneLook;  // the last answer to any screen, but `rank` is that of the chosen rival
    zone::Actor argsfightdata;                // the chosen rival as he was before the battle

    ZoneState();
    Attempts attempts() const;
    void sawRecords();

    bool praiseRot() const;
    bool reddotFightRecord() const { return _isAtk || _beattacked.value_or(false); }
    bool ZoneRot() const;
    bool violentRot() const;  // any cross-server mode has a red dot

private:
    bool _isAtk = false;
    std::optional<bool> _beattacked;  // attacked while the player was away, as the first answer said

    void initMainData(const zone::MSG_ZONE_ARENA_INIT_RESP&);
    void initRank(const zone::MSG_ZONE_ARENA_RANK_RESP&);
};

extern Module<ZoneState> ZoneCache;

bool isLadderOpen(int64_t time);  // on Saturday and Sunday
