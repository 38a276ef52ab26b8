#include "cache/ZoneCache.h"

#include "cache/ArenaCache.h"
#include "cache/ContestCache.h"
#include "cache/TeamCache.h"
#include "cache/TopCompetitionCache.h"
#include "cache/player.h"
#include "cache/town_dots.h"
#include "frame/frame.h"
#include "tables/player.h"
#include "tables/source.h"

using namespace zone;

Module<ZoneState> ZoneCache;
static const TownDot townDot("Button_violent", [] { return ZoneCache->violentRot(); });

bool isLadderOpen(int64_t time) { return g_FormatUnixTime2Date(time).weekday >= 6; }

static std::vector<ArenaLog> latestFirst(std::vector<ArenaLog> logs) {
    std::stable_sort(logs.begin(), logs.end(), g_sort_table_max(&ArenaLog::create_time));
    return logs;
}

ZoneState::ZoneState() {
    on([this](const MSG_ZONE_ARENA_INIT_RESP& answer) { initMainData(answer); });
    on([this](const MSG_ZONE_ARENA_TARGET_RESP& answer) { ZoneChallengePlayer = answer.actor; });
    on([this](const MSG_ZONE_ARENA_RANK_RESP& answer) { initRank(answer); });
    on([this](const MSG_ZONE_ARENA_LOG_RESP& answer) { myLogData = latestFirst(answer.log); });
    on([this](const MSG_ZONE_ARENA_STRONG_LOG_RESP& answer) { otherLogData = latestFirst(answer.log); });
    on([this](const MSG_ZONE_ARENA_BUY_RESP& answer) {
        count = answer.count;
        buyCount = answer.buycount;
    });
    on([this](const MSG_ZONE_ARENA_BATTLE_RESP& answer) {
        count--;
        lastRank = std::exchange(myRank, answer.rank);
        battleRank = answer.rank;
    });
    on([this](const MSG_ZONE_ARENA_LOOK_RESP& answer) {
        const int64_t chosen = zoneLook.rank;
        zoneLook = answer;
        zoneLook.rank = chosen;
    });
    on([this](const MSG_ZONE_ACTOR_BEATTACKED_RESP&) {
        _isAtk = true;
        send(MSG_ZONE_ARENA_INIT_REQ{});  // the player may have lost his place
    });
}

void ZoneState::initMainData(const MSG_ZONE_ARENA_INIT_RESP& answer) {
    myRank = answer.rank;
    actorid = answer.actorid;
    count = answer.count;
    buyCount = answer.buycount;
    if (!_beattacked) _beattacked = answer.beattacked == 1;
    ZoneMaininfo = openToPraise(ranked(answer.actor, &Actor::power), answer.praise);
}

void ZoneState::initRank(const MSG_ZONE_ARENA_RANK_RESP& answer) {
    ZoneRankList = openToPraise(ranked(answer.actor, &Actor::power), answer.praise);
    for (size_t row = 0; row < ZoneRankList.size(); row++) ZoneRankList[row].place = answer.actor[row].rank;
}

Attempts ZoneState::attempts() const {
    return {count, buyCount, allowanceOf(LADDER_PURCHASES) - buyCount, LADDER_PRICES};
}

void ZoneState::sawRecords() {
    _isAtk = false;
    _beattacked = false;
    PushManager::push();
}

bool ZoneState::praiseRot() const {
    return std::any_of(ZoneMaininfo.begin(), ZoneMaininfo.end(), [](const Ranked& row) { return row.canPraise; });
}

bool ZoneState::ZoneRot() const {
    constexpr int64_t BUILDING = 19, LAST_ARENA_RANK = 100;
    if (g_player.lv < g_tab<TAB_OpenShow>(BUILDING)->u_OpenParms[0]) return false;
    const bool qualified = ArenaCache->myRank > 0 && ArenaCache->myRank <= LAST_ARENA_RANK;
    return reddotFightRecord() || praiseRot() || (isLadderOpen(g_server_time) && count != 0 && qualified);
}

bool ZoneState::violentRot() const {
    return ZoneRot() || TeamCache->allPush() || ContestCache->allPush() || TopCompetitionCache->redPoint();
}
