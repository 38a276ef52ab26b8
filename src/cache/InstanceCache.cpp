#include "cache/InstanceCache.h"

#include "cache/player.h"
#include "frame/frame.h"
#include "tables/player.h"
#include "tables/source.h"

using namespace instance;

Module<InstanceState> InstanceCache;

InstanceState::InstanceState() {
    on([this](const MSG_INSTANCE_GETINFO_RESP& answer) { info = answer.instancelist; });
    on([this](const MSG_INSTANCE_CHALLENGE_RESP& answer) { updateInfo(answer.instance); });
    on([this](const MSG_INSTANCE_AUTOCHALLENGE_RESP& answer) { updateInfo(answer.instance); });
    on([this](const MSG_INSTANCE_BUY_CHALLENGE_RESP& answer) { updateInfo(answer.instance); });
}

void InstanceState::updateInfo(const Instance& changed) {
    for (Instance& counter : info)
        if (counter.instancetype == changed.instancetype) counter = changed;
}

const Instance* InstanceState::getDataByType(int64_t type) const {
    for (const Instance& counter : info)
        if (counter.instancetype == type) return &counter;
    return nullptr;
}

Attempts InstanceState::attempts(int64_t type) const {
    const Instance& counter = orEmpty(getDataByType(type));
    const int64_t buyable = g_getVipCount(BOUGHT_INSTANCES, g_player.vipLv) - counter.buycount;
    constexpr int64_t PRICES = 2;  // the rows of TAB_PurchaseTimes after this one belong to the types
    return {std::max<int64_t>(counter.count, 0), within(buyable, 0, 999), counter.buycount, PRICES + type};
}

std::vector<const TAB_Instance*> instancesOf(int64_t type) {
    return g_tabSrc<TAB_Instance>([type](const TAB_Instance& row) { return row.Type == type; });
}

int64_t instanceOpenLevel(int64_t type) { return g_tab<TAB_Source>(source::Instances + type)->NeedPlayerLv; }

bool InstanceState::reddotAdvDaily() const {
    return std::any_of(info.begin(), info.end(), [this](const Instance& counter) {
        return g_player.lv >= instanceOpenLevel(counter.instancetype) && reddotAdvDailyIns(counter.instancetype);
    });
}

bool InstanceState::reddotAdvDailyIns(int64_t type) const {
    const auto rows = instancesOf(type);
    return std::any_of(rows.begin(), rows.end(),
                       [this](const TAB_Instance* row) { return reddotAdvDailyInsType(*row); });
}

bool InstanceState::reddotAdvDailyInsType(const TAB_Instance& row) const {
    const Instance* const counter = getDataByType(row.Type);
    if (!counter || g_player.maxfightpower < row.FightValueRecommend) return false;
    return counter->difficulty == 0 || (counter->difficulty >= row.Difficulty && counter->count > 0);
}
