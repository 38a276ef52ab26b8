#include "cache/TowerPurgatoryCache.h"

#include <set>

#include "cache/player.h"
#include "frame/frame.h"
#include "tables/global_value.h"
#include "tables/player.h"
#include "tables/tower.h"

using namespace tower;

Module<TowerPurgatoryState> TowerPurgatoryCache;

static bool holds(const std::vector<int64_t>& list, int64_t number) {
    return std::find(list.begin(), list.end(), number) != list.end();
}

static std::vector<int64_t> ascending(const std::vector<int64_t>& floors) {
    const std::set<int64_t> each(floors.begin(), floors.end());
    return {each.begin(), each.end()};
}

template <class Answer>
void TowerPurgatoryState::takeCountsFrom() {
    on([this](const Answer& answer) {
        count = answer.count;
        buycount = answer.buycount;
    });
}

TowerPurgatoryState::TowerPurgatoryState() {
    takeCountsFrom<MSG_TOWER_PURGATORY_OPEN_RESP>();
    takeCountsFrom<MSG_TOWER_PURGATORY_AUTO_RESP>();
    takeCountsFrom<MSG_TOWER_PURGATORY_BUY_RESP>();
    takeCountsFrom<MSG_TOWER_PURGATORY_CHALLENGE_RESP>();
    on([this](const MSG_TOWER_PURGATORY_OPEN_RESP& answer) { initData(answer); });
    on([this](const MSG_TOWER_PURGATORY_TASKOPEN_RESP& answer) { initTask(answer); });
    on([this](const MSG_TOWER_PURGATORY_STAR_RESP& answer) { initStar(answer); });
    on([this](const MSG_TOWER_PURGATORY_OCC_RESP& answer) { takeHolder(answer.occ); });
    on([](const MSG_TOWER_PURGATORY_GETTASK_RESP&) { send(MSG_TOWER_PURGATORY_TASKOPEN_REQ{}); });
}

void TowerPurgatoryState::refresh() const {
    send(MSG_TOWER_PURGATORY_OPEN_REQ{});
    send(MSG_TOWER_PURGATORY_TASKOPEN_REQ{});
    send(MSG_TOWER_PURGATORY_STAR_REQ{});
}

void TowerPurgatoryState::wonFloor(int64_t layer) {
    if (layer == curlayer + 1) curlayer = layer;
    send(MSG_TOWER_PURGATORY_STAR_REQ{});
    send(MSG_TOWER_PURGATORY_TASKOPEN_REQ{});
}

void TowerPurgatoryState::initData(const MSG_TOWER_PURGATORY_OPEN_RESP& answer) {
    curlayer = answer.curlayer;
    occlist = answer.occlist;
}

void TowerPurgatoryState::initTask(const MSG_TOWER_PURGATORY_TASKOPEN_RESP& answer) {
    activation = answer.activation;
    allStar = answer.starnum;
    getid_1 = answer.getid_1;
    getid_2 = answer.getid_2;
}

void TowerPurgatoryState::initStar(const MSG_TOWER_PURGATORY_STAR_RESP& answer) {
    star1 = ascending(answer.star_1);
    star2 = ascending(answer.star_2);
}

void TowerPurgatoryState::takeHolder(const Occupant& holder) {
    if (const Occupant* before = holderOf(holder.layer)) occlist[size_t(before - occlist.data())] = holder;
}

bool TowerPurgatoryState::isOpen() const { return g_player.tower_process >= globalValue(PURGATORY_FLOOR); }

int64_t TowerPurgatoryState::starsOf(int64_t layer) const {
    if (layer > curlayer) return 0;
    if (holds(star1, layer)) return 1;
    return holds(star2, layer) ? 2 : ALL_STARS;
}

const Occupant* TowerPurgatoryState::holderOf(int64_t layer) const {
    for (const Occupant& holder : occlist)
        if (holder.layer == layer) return &holder;
    return nullptr;
}

// The price depends on the floor, not on the number of purchases.
Attempts TowerPurgatoryState::attempts() const {
    return {.left = count, .buyable = buycount, .priceStep = curlayer, .priceRow = TOWER_PRICES};
}

bool TowerPurgatoryState::isClaimed(int64_t type, int64_t index) const {
    return holds(type == FREE ? getid_1 : getid_2, index);
}

bool TowerPurgatoryState::reddotPurTower() const { return isOpen() && (count > 0 || checkReddot()); }

bool TowerPurgatoryState::reddotPriceType(int64_t type) const {
    if (type == PASS && !activation) return false;
    for (const TAB_PurgatoryPrice& row : g_tabSrc<TAB_PurgatoryPrice>())
        if (row.Type == type && allStar >= row.Star && !isClaimed(type, row.Index)) return true;
    return false;
}
