#pragma once
#include <optional>

#include "cache/attempts.h"
#include "cache/ranked.h"
#include "frame/state.h"
#include "proto/zone.h"

// The weekend ladder across servers. Its counts stay as the last answer has left them, also past midnight.
struct ZoneState : Listener {
    int64_t myRank = 0, lastRank = 0;  // 0: not ranked; before the last challenge
    int64_t count = 0, buyCount = 0;   // challenges and purchases that are left today
    int64_t actorid = 0;               // the player's own entry
    std::vector<Ranked> ZoneMaininfo;  // the best three; a row's value is its power
    std::vector<Ranked> ZoneRankList;
    std::vector<zone::Actor> ZoneChallengePlayer;
    std::vector<zone::ArenaLog> myLogData, otherLogData;  // newest first

    zone::MSG_ZONE_ARENA_LOOK_RESP zoneLook;  // of whichever screen has asked; its `rank` is the chosen rival's
    zone::Actor argsfightdata;                // that rival, as he was before the battle

    ZoneState();
    Attempts attempts() const;
    void sawRecords();

    bool praiseRot() const;
    bool reddotFightRecord() const { return _isAtk || _beattacked.value_or(false); }
    bool ZoneRot() const;
    bool violentRot() const;  // of all cross-server modes

private:
    bool _isAtk = false;
    std::optional<bool> _beattacked;  // while the player was away: only the first answer counts

    void initMainData(const zone::MSG_ZONE_ARENA_INIT_RESP&);
    void initRank(const zone::MSG_ZONE_ARENA_RANK_RESP&);
};
extern Module<ZoneState> ZoneCache;

bool isLadderOpen(int64_t time);  // on Saturday and Sunday
