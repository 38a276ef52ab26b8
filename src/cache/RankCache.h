#pragma once
#include <map>

#include "frame/state.h"
#include "proto/ranking.h"

enum RankType : int64_t { StageRank = 3, PowerRank = 4, TowerRank = 5, GuildRank = 16, PurgatoryRank = 21 };

// Reward boxes of the rankings. Once any player has reached a box's goal, all players can claim it.
struct RankState : Listener {
    std::map<int64_t, std::vector<ranking::Box>> boxinfo;  // by rank type

    RankState();
    bool reddotBoxType(int64_t ranktype) const;
    bool reddotReward() const;
};

extern Module<RankState> RankCache;

inline bool isClaimable(const ranking::Box& box) { return !box.list.empty() && box.reward == 0; }
bool hasBoxes(int64_t ranktype);  // by TAB_RankReward

// Records of the rankings. No code fills them, so they are always empty.
class UIRankData {
public:
    static UIRankData& getInstance();
    const Value& getLevelData() const { return _levelData; }
    const Value& getSwardData() const { return _swardData; }
    const Value& getMainData() const { return _mainData; }
    void rename(const std::string&) {}

private:
    Value _levelData, _swardData, _mainData;
};
