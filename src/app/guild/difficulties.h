#pragma once
#include "frame/value.h"
#include "proto/battle.h"
#include "tables/guild.h"

// For UIGuildMatch, which shows the guild copy by difficulty. No screen opens it.

// The first stage of each difficulty, from 1 on. Each is searched behind the stage of the difficulty before.
inline std::vector<const TAB_GuildLevel*> difficulties() {
    std::vector<const TAB_GuildLevel*> all;
    for (const TAB_GuildLevel& row : g_tabSrc<TAB_GuildLevel>())
        if (row.Difficulty == int64_t(all.size()) + 1) all.push_back(&row);
    return all;
}

inline int64_t thresholdOf(List tier) { return tier[0][0]; }  // percent of the boss's health

// The board's battles. UIGuildWin and UIGuildFail are opened with a list: a BoardFight and the number of a battle.
struct BoardFight {
    std::vector<battle::BattleData> battteData;
    std::string fightDes;
};

void g_showFightUI(const std::shared_ptr<BoardFight>&);  // plays the first battle, then opens its result
extern bool g_hava_replay;                               // a replay that a result screen has started is running
