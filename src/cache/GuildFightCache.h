#pragma once
#include "proto/faction.h"

// The part of GuildCache about the war of crafts: five crafts on each side, with six positions each. "Other" is the
// enemy. Pointers are null if nothing is found, and valid until the next message.
struct GuildFightCache {
    using Lineups = std::vector<faction::Lineup>;
    using Positions = std::vector<faction::Position>;
    static constexpr int64_t CRAFTS = 5, POSITIONS = 6;

    Lineups fightLineUp;
    Positions myCraftPositionInfo, otherPositionInfo;
    int64_t fightEnemyGuildId = 0, fightEnemyScore = 0, fightEnemyRank = 0;
    std::string fightEnemyGuildName;
    std::vector<faction::WorldRank> WorldRanks;
    std::vector<faction::ScoreRank> ScoreRanks;

    void updateLineUp(const Lineups&);
    void initOtherCraftInfo(const faction::MSG_FACTION_LOOK_ENEMY_RESP&);

    const faction::Lineup* getLineUpInfo(int64_t id) const;
    const faction::Lineup* getLineUpInfoByCraftAndPos(int64_t craft, int64_t position) const;
    Lineups getMyLineUpInfo() const;
    Lineups getLineUpInfoByPlayerId(int64_t playerid) const;
    Lineups getCanSetCraft() const;  // line-ups that are on no craft
    static int64_t getLineUpFight(const faction::Lineup&);

    Positions getLineUpCraftNum() const;  // own positions that hold a line-up
    Positions getLineUpInfoByCraft(int64_t craft) const;
    Positions getCrafts(int64_t craft) const;
    Positions getOtherCrafts(int64_t craft) const;

    static int64_t getCraftMaxHp(int64_t craft);
    static int64_t getAllCraftMaxHp();
    int64_t getCraftHp(int64_t craft) const;
    int64_t getOtherCraftHp(int64_t craft) const;
    int64_t getMyAllCraftHp() const;
    int64_t getOtherAllCraftHp() const;
    double getCraftStarNum(int64_t craft, int64_t position) const;
    double getCraftAllStarNum(int64_t craft) const;
    int64_t getMyLeavePositionNum() const;  // own positions that have fallen
    int64_t getLeavePositionNum() const;
};
