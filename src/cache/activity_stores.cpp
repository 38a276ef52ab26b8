// What ActivityCache keeps beside the records: the lucky wheels, the gold harvest, and the progress of special
// activities.
#include <algorithm>
#include <utility>

#include "cache/ActivityCache.h"
#include "frame/numbers.h"
#include "tables/city.h"

using namespace activity;
using namespace turntable;

const turntable::Table* ActivityState::LuckyWheels::wheel(int64_t kind) const {
    const auto& tables = kind == 1 ? lowboxreward : higboxreward;
    return tables.empty() ? nullptr : &tables[0];
}

void ActivityState::listenForStores() {
    on([this](const MSG_TURNTABLE_GETINFO_RESP& answer) {
        luckTurnTable = {answer};
        for (turntable::Table& table : std::exchange(luckTurnTable.tablelist, {}))
            luckTurnTable.of(table.ttype).push_back(std::move(table));
    });
    on([this](const MSG_TURNTABLE_RESET_RESP& answer) { luckTurnTable.of(answer.ttype) = {answer.table}; });
    on([this](const MSG_TURNTABLE_GETBOXREWARD_RESP& answer) {
        auto& tables = luckTurnTable.of(answer.ttype);
        if (tables.empty() || (answer.ttype != 1 && answer.ttype != 2)) return;
        tables[0].boxmark = answer.boxmark;
        tables[0].boxscore = answer.score;
    });
    on([this](const MSG_TURNTABLE_RURN_RESP& answer) {
        auto& tables = luckTurnTable.of(answer.ttype);
        if (tables.empty()) return;
        tables[0].boxscore = answer.table.boxscore;
        tables[0].rewardlist = answer.table.rewardlist;
        tables[0].loglist = answer.table.loglist;
    });

    on([this](const MSG_ACTIVITY_GOLD_RESP& answer) { goldDataList = answer.list; });
    on([this](const MSG_ACTIVITY_GETGOLD_RESP& answer) {
        for (GoldData& tier : goldDataList)
            if (tier.id == answer.id) tier.count = answer.count;
    });

    on([this](const MSG_ACTIVITY_TWISTEDEGGNEXT_RESP& answer) {
        EggData.rounds = answer.rounds;
        EggData.chooseitem = 0;
        EggData.gridlist = answer.gridlist;
        EggData.jackpot = answer.jackpot;
    });
    on([this](const MSG_ACTIVITY_TRIAL_SAVE_RESP& answer) { trialData.remaincount = answer.remaincount; });
    on([this](const MSG_ACTIVITY_TRIALCHALLENGE_RESP& answer) {
        trialData.remaincount = answer.remaincount;
        trialData.totalcount = answer.totalcount;
    });
    on([this](const MSG_ACTIVITY_TRIAL_BOX_RESP& answer) { trialData.boxmark = answer.boxmark; });
    on([this](const MSG_ACTIVITY_LOCKWISH_RESP& answer) {
        if (wishData.sinfo.gmid) wishData.wishstatus = answer.wishStatus;
    });
}

static bool boxWaits(const turntable::Table* wheel, int64_t index, int64_t score) {
    return wheel && !g_isFinishByIndex(wheel->boxmark, index) && wheel->boxscore >= score;
}

bool ActivityState::reddotLuckyStage(int64_t kind, int64_t box, int64_t score) const {
    return boxWaits(luckTurnTable.wheel(kind), box, score);
}

bool ActivityState::reddotLuckyTabs(int64_t kind) const {
    int64_t index = 0;
    for (const List box : g_tab<TAB_Turnbox>(kind)->u_PointReward)
        if (boxWaits(luckTurnTable.wheel(kind), ++index, box[0])) return true;
    return false;
}

bool ActivityState::reddotLuckyHome() const { return reddotLuckyTabs(1) || reddotLuckyTabs(2); }

bool ActivityState::reddotFreeGold() const {
    return std::any_of(goldDataList.begin(), goldDataList.end(),
                       [](const GoldData& tier) { return tier.id == 1 && tier.count > 0; });
}
