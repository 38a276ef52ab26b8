#include "cache/TreasureCache.h"

#include <algorithm>

#include "cache/ItemCache.h"
#include "cache/entry_gate.h"
#include "cache/town_dots.h"
#include "frame/edition.h"
#include "frame/numbers.h"
#include "frame/submit.h"
#include "frame/texts.h"
#include "tables/drop.h"
#include "tables/island.h"
#include "tables/player.h"
#include "tables/treasure.h"

Module<TreasureState> TreasureCache;
static const TownDot townDot("Button_treasure", [] { return TreasureCache->reddotTreasureBuilding(); });

TreasureState::TreasureState() {
    onMapMessage();
    onLuckMessage();
    onSchemeMessage();
}

// --- the war ---
void TreasureState::onMapMessage() {
    const auto takeAttempts = [this](const auto& answer) {
        count = answer.count;
        buycount = answer.buycount;
    };
    on([this, takeAttempts](const treasure::MSG_TREASURE_INFO_RESP& answer) {
        takeStages(answer.maplist);
        takeAttempts(answer);
    });
    on([takeAttempts](const treasure::MSG_TREASURE_AUTO_RESP& answer) { takeAttempts(answer); });
    on([takeAttempts](const treasure::MSG_TREASURE_BUY_RESP& answer) { takeAttempts(answer); });
    on([](const treasure::MSG_TREASURE_CHALLENGE_RESP&) { send(treasure::MSG_TREASURE_INFO_REQ{}); });
    on([this](const treasure::MSG_TREASURE_GETBOXREWARD_RESP& answer) {
        for (WarStage& stage : maplist)
            if (stage.stage == answer.stage) stage.boxstatus = answer.boxstatus;
    });
}

void TreasureState::takeStages(const std::vector<treasure::Map>& listed) {
    maplist.clear();
    tolstar = 0;
    for (const treasure::Map& map : listed) {
        if (!g_tab<TAB_TreasureStagel>(map.stage)) continue;
        WarStage& stage = maplist.emplace_back(WarStage{map});
        for (const treasure::Hold& level : map.holdlist) stage.starnum += int64_t(level.startype.size());
        tolstar += stage.starnum;
    }
}

const treasure::Hold* WarStage::hold(int64_t level) const {
    for (const treasure::Hold& one : holdlist)
        if (one.level == level) return &one;
    return nullptr;
}

const WarStage* TreasureState::mapdata(int64_t stage) const {
    for (const WarStage& one : maplist)
        if (one.stage == stage) return &one;
    return nullptr;
}

bool TreasureState::hasStarsFor(int64_t stage) const {
    const auto row = g_tab<TAB_TreasureStagel>(stage);
    return row && tolstar >= row->Progress;
}

int64_t TreasureState::attemptCap() { return g_getVipCount(TREASURE_WAR_ATTEMPTS, g_player.vipLv); }

Attempts TreasureState::attempts() const {
    return {.left = count, .buyable = buycount, .priceStep = attemptCap() - buycount, .priceRow = TREASURE_WAR_PRICES};
}

std::vector<Goal> TreasureState::starBoxes(int64_t stage) const {
    const WarStage& own = orEmpty(mapdata(stage));
    std::vector<Goal> boxes;
    for (const auto& [need, drop] : g_tab<TAB_TreasureStagel>(stage)->u_StarPrice.pairs()) {
        const int64_t pos = int64_t(boxes.size()) + 1;
        const std::string text = g_getStrById(2534 /*累计%s星（%s/%s）*/, {need, std::min(own.starnum, need), need});
        boxes.push_back({pos, text, own.starnum, need, g_isFinishByIndex(own.boxstatus, pos)});
        for (const List::Pair& reward : g_getRewardByDropId(drop))
            boxes.back().rewards.push_back({.configid = reward.id, .count = reward.count});
    }
    return boxes;
}

static bool isWarOffered() { return !g_is_ios_check && isEntryOpen(*g_tab<TAB_Island>(4)); }

bool TreasureState::reddotTreasureMain() const {
    if (!isWarOffered()) return false;
    const auto hasReward = [this](const WarStage& stage) { return reddotTreasureReward(stage.stage); };
    return count > 0 || std::any_of(maplist.begin(), maplist.end(), hasReward) || reddotTreasureBox();
}

// --- the lucky draw ---
void TreasureState::onLuckMessage() {
    const auto takeDraws = [this](const auto& answer) {
        luckdraw.luckycount = answer.luckycount;
        luckdraw.totalcount = answer.totalcount;
        luckdraw.free = answer.free;
        luckdraw.mylog.assign(answer.mylog.rbegin(), answer.mylog.rend());
        luckdraw.slog.assign(answer.slog.rbegin(), answer.slog.rend());
    };
    on([this, takeDraws](const treasure::MSG_TREASURE_OPEN_LUCKDRAW_RESP& answer) {
        luckdraw.boxstatus = answer.boxstatus;
        takeDraws(answer);
    });
    on([takeDraws](const treasure::MSG_TREASURE_LUCKDRAW_RESP& answer) { takeDraws(answer); });
    on([this](const treasure::MSG_TREASURE_LUCKDRAW_BOX_RESP& answer) {
        luckdraw.boxstatus = answer.boxstatus;
        const std::vector<Goal> boxes = drawBoxes();
        if (!answer.boxstatus && !boxes.empty()) luckdraw.totalcount -= boxes.back().need;  // a new round begins
    });
}

std::vector<Goal> TreasureState::drawBoxes() const {
    std::vector<Goal> boxes;
    for (const TAB_TreasureLotteryReward& row : g_tabSrc<TAB_TreasureLotteryReward>())
        boxes.push_back({.key = row.id,
                         .have = luckdraw.totalcount,
                         .need = row.RewardNum,
                         .claimed = g_isFinishByIndex(luckdraw.boxstatus, row.id),
                         .rewards = {{.configid = row.u_Reward[0], .count = row.u_Reward[1]}}});
    return boxes;
}

bool TreasureState::reddotTreasureLuck() const { return isWarOffered() && luckdraw.free == 0; }

// --- the schemes ---
static void askForSchemes() { send(treasure::MSG_TREASURE_SCHEME_LIST_REQ{}); }

void TreasureState::onSchemeMessage() {
    on([this](const treasure::MSG_TREASURE_SCHEME_LIST_RESP& answer) {
        if (g_isPending<treasure::MSG_TREASURE_SCHEME_SAVE_REQ>()) return;  // outdated: the save's answer asks again
        schemelist = answer.scheme;
        for (treasure::Scheme& one : schemelist) one.itemid.resize(SLOTS);
        std::stable_sort(schemelist.begin(), schemelist.end(), g_sort_table_min(&treasure::Scheme::configid));
    });
    on([](const treasure::MSG_TREASURE_SCHEME_OPEN_RESP&) { askForSchemes(); });
    on([](const treasure::MSG_TREASURE_SCHEME_NAME_RESP&) { askForSchemes(); });
    on([](const treasure::MSG_TREASURE_SCHEME_SAVE_RESP&) { askForSchemes(); });
}

treasure::Scheme* TreasureState::scheme(int64_t configid) {
    for (treasure::Scheme& one : schemelist)
        if (one.configid == configid) return &one;
    return nullptr;
}

const treasure::Scheme* TreasureState::schemeOf(int64_t itemid) const {
    for (const treasure::Scheme& one : schemelist)
        if (itemid && std::count(one.itemid.begin(), one.itemid.end(), itemid)) return &one;
    return nullptr;
}

// Changes the list at once: the player's next change may come before the answer, and builds on this one.
void TreasureState::saveScheme(int64_t configid, const std::vector<int64_t>& itemid) {
    if (treasure::Scheme* const saved = scheme(configid)) saved->itemid = itemid;
    g_submit(treasure::MSG_TREASURE_SCHEME_SAVE_REQ{.configid = configid, .treasureid = itemid},
             {.undo = askForSchemes});
}

void TreasureState::setSchemeAvailability() {
    for (treasure::Scheme& one : schemelist)
        for (int64_t& id : one.itemid)
            if (!ItemCache->getItemInfo(id)) id = 0;
}
