#pragma once
#include <map>

#include "cache/ranked.h"
#include "cache/tournament.h"
#include "proto/topcompetition.h"

// The knock-out that ends a season of the supreme competition: three stages of 3, 2 and 2 rounds. A player's `zoneId`
// in its matches is his seat.
struct SupremeFinals {
    enum Section : int64_t { Ready = 1, Betting, Battle };
    enum Status { NotBegun = 1, NotHeld, NotAdmitted, Waiting, Playing, Out, Over };
    static constexpr int64_t STAGES = 3, ROUNDS = 7;
    static constexpr const char* INSTANCE = "WORLDSERVER_001";  // the server that stores its battles

    int64_t started = 0;  // 0: not held this season
    int64_t stage = 0, round = 0, section = 0;
    int64_t start_time = 0;    // start of the first round
    int64_t section_time = 0;  // start of the section; 0 before the start and after the end of the finals
    int64_t guessnum = 0;      // the player's betting coins
    bool playvs = false;       // the battle of `bet` has begun, and the player has yet to watch it

    std::map<int64_t, Rounds> stage_sort;
    Match lastversus;  // the player's last match
    Bet bet;
    std::vector<topcompetition::GuessLog> logs;  // the latest round first
    std::vector<Ranked> ranks;
    Bullets bullet;
    std::vector<topcompetition::Packet> awdlist;
    std::map<int64_t, std::vector<topcompetition::PacketMember>> awdmambers;  // who has taken a share, by packet

    static int64_t overallRound(int64_t stage, int64_t round);  // 1 to 7; 0 outside the stages
    static int roundsOf(int64_t stage) { return stage == 1 ? 3 : 2; }
    int64_t cur_round() const { return overallRound(stage, round); }
    int64_t sec_endtime() const;
    Status status(int64_t peakPlace) const;

    Rounds getFightVersusList(int64_t stage, int64_t group) const;  // groups count through all stages, 1 to 21
    bool isDecided(const Match&) const;                             // its winner may be shown
    bool isNowStageWeedout(int64_t stage, int64_t round) const;     // the player is still in that round
    int64_t getMaxStageWeedout() const;  // the first round without the player, 7 for a finalist; 0 if unknown

    bool grabbed(int64_t rewardid) const;
    bool hasOpenPacket() const;
};
