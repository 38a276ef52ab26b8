#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "proto/lineup.h"
#include "proto/player.h"
#include "tables/lineup.h"

// The logged-in player: the server's last record of him with all its fields, and values derived from it.
struct Player : player::Player {
    std::string servername;
    int64_t changenamenum = 0;  // renames so far
    int64_t worldLv = 0;        // from the player's record, then from the list of servers
    int64_t maxHeros = 0, maxItemNums = 0;
    int64_t svropenday = 0;             // 1 on the day on which the server opened
    int64_t vipLv = 0;                  // follows from vipexp
    int64_t entertimes = 0;             // logins today
    int64_t last_lv = 0;                // the level at the login, or when UILevelUp last closed
    std::vector<int64_t> active_money;  // the six currencies of activities
    std::optional<int64_t> lastfightpower;

    static constexpr int64_t LINEUP_TYPES = 30;
    std::array<lineup::Lineup, LINEUP_TYPES + 1> lineups = emptyLineups();  // by type
    std::vector<player::Plan> planlist;                                     // rewards that are claimed step by step

    static std::array<lineup::Lineup, LINEUP_TYPES + 1> emptyLineups();
};

extern Player g_player;

extern int64_t g_serverid;
extern int64_t g_actors_jump_learn;  // 1: another role of the account is far enough to skip the tutorial
extern bool g_team_can_ready;        // true until the team league's main screen has been opened in this login
extern int64_t g_gm_playerlv;        // 0 unless the developer panel has changed the level

bool holds(const lineup::Lineup&, int64_t heroid);  // in one of its slots, or as its reinforcement
int64_t countSvrOpenday(int64_t openTime, int64_t now);
