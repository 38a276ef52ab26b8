#include "cache/RankCache.h"

#include <algorithm>

#include "cache/town_dots.h"
#include "tables/task.h"

Module<RankState> RankCache;
static const TownDot townDot("UIRank", [] { return RankCache->reddotReward(); });

RankState::RankState() {
    on([this](const ranking::MSG_RANKING_BOX_RESP& answer) { boxinfo[answer.ranktype] = answer.list; });
    on([this](const ranking::MSG_RANKING_GETBOX_RESP& answer) {
        for (ranking::Box& box : boxinfo[answer.ranktype])
            if (box.boxindex == answer.boxindex) box.reward = 1;
    });
}

bool RankState::reddotBoxType(int64_t ranktype) const {
    const auto found = boxinfo.find(ranktype);
    return found != boxinfo.end() && std::any_of(found->second.begin(), found->second.end(), isClaimable);
}

bool RankState::reddotReward() const {
    return std::any_of(boxinfo.begin(), boxinfo.end(), [this](const auto& one) { return reddotBoxType(one.first); });
}

bool hasBoxes(int64_t ranktype) {
    for (const TAB_RankReward& row : g_tabSrc<TAB_RankReward>())
        if (row.RankId == ranktype) return true;
    return false;
}

UIRankData& UIRankData::getInstance() {
    static UIRankData one;
    return one;
}
