#include "cache/UserDataCache.h"

#include <algorithm>

#include "frame/durations.h"
#include "frame/guide.h"
#include "frame/time.h"
#include "platform/random.h"
#include "tables/campaign.h"
#include "tables/drop.h"
#include "tables/guide.h"
#include "tables/source.h"
#include "tables/task.h"

Module<UserDataState> UserDataCache;

static constexpr int64_t SLOTS = 14, CHIPS = 1000, MAGIC_FROM = 61, CAMPAIGN_STAGES = 1800;

// Reads a column that only the tables of the offline mode have. 0 if it is missing.
static int64_t offlineColumn(std::string_view table, int64_t id, std::string_view column) {
    return g_tab(table, id, column).value_or(List());
}

template <class T, class Wanted>
static RowOf<T> firstRow(Wanted wanted) {
    for (const T& row : g_tabSrc<T>())
        if (wanted(row)) return RowOf<T>(&row);
    return g_tab<T>(-1);
}

template <class Items, class Wanted>
static auto* firstOf(Items& items, Wanted wanted) {
    const auto found = std::find_if(items.begin(), items.end(), wanted);
    return found == items.end() ? nullptr : &*found;
}

static auto towerOfType(int64_t type) {
    return [type](const OfflineProfile::Tower& slot) { return slot.id && g_tab<TAB_Tower>(slot.id)->Type == type; };
}

static int64_t today() { return deviceTime() / DAY; }

void UserDataState::initData() {
    playinfo = {};
    playinfo.nowDay = today();
    for (int64_t pos = 1; pos <= SLOTS; pos++) playinfo.towers.push_back({0, 1, pos});
    playinfo.downtowers = playinfo.towers;
    playinfo.myGold = offlineColumn("TAB_GlobleValue", 39, "f_Value");
    const auto refill = [&] {
        playinfo.buyGemCount = offlineColumn("TAB_GlobleValue", 8, "f_Value");
        playinfo.bestNormalCount = g_tab<TAB_ShopBox>(1)->FreeTime;
        playinfo.canGetShopOtherRewardCount = offlineColumn("TAB_GlobleValue", 17, "f_Value");
        getMaterialsShopData();
    };
    refill();
    playinfo.firstBuyHeros = {0, 0, 0};
    playinfo.magic.resize(3);
    playinfo.magic[0].isSelect = true;
    for (int64_t type = 1; type <= 4; type++) {
        auto& cards = playinfo.heroStar.emplace_back();
        for (int64_t cls = 1; cls <= 4; cls++)
            cards.push_back({cls == 1 && (type == 1 || type == 4), type, cls, type == 1 && cls == 1});
        playinfo.heroSlug.emplace_back(4);
    }
    getSlugShopData();
    initSlugData();
    initTaskData();

    read();
    playinfo.honr = getItemCount(3);
    if (today() > playinfo.nowDay) {
        playinfo.nowDay = today();
        refill();
        playinfo.nowDayKillBossCount = 0;
        playinfo.plotMap.freeRuns = playinfo.plotMap.videoRuns = 0;
        playinfo.plotMapRedPoint = false;
    }
}

int64_t UserDataState::getItemCount(int64_t id) const {
    const auto held = playinfo.itemInfo.find(id);
    return held == playinfo.itemInfo.end() ? 0 : held->second.itemNum;
}

void UserDataState::updateItemInfo(const Gain& gain) {
    const int64_t kind = offlineColumn("TAB_Item", gain.configid, "Type");
    if (gain.configid == 1)
        updateGoldNum(gain.itemNum);
    else if (gain.configid == 2)
        updateGemNum(gain.itemNum);
    else if (kind >= 11 && kind <= 13) {
        for (const TAB_SlugMain& row : g_tabSrc<TAB_SlugMain>())
            if (row.Lv == 1 && row.UpSlug1Gp == gain.configid) newSlugData(row);
    } else if (gain.configid == 1005 || gain.configid == 1009) {  // these unlock hero types 2 and 3
        const size_t type = gain.configid == 1005 ? 2 : 3;
        if (playinfo.heroStar.size() >= type && !playinfo.heroStar[type - 1].empty())
            playinfo.heroStar[type - 1][0].isselect = true;
    } else {
        OfflineProfile::Held& held = playinfo.itemInfo[gain.configid];
        held.configid = gain.configid;
        held.itemNum = std::max<int64_t>(0, held.itemNum + gain.itemNum);
        held.itemNewGet = held.itemNewGet || gain.itemNum > 0;
    }
    save();
}

void UserDataState::updateItemInfos(const std::vector<Gain>& gains) {
    for (const Gain& gain : gains) updateItemInfo(gain);
    playinfo.honr = getItemCount(3);
}

void UserDataState::updateLastBuyGemsTime() { playinfo.lastBuyGemTime = deviceTime(); }

std::vector<const OfflineProfile::Held*> UserDataState::getItemBiFaByType(const std::vector<int64_t>& types) const {
    std::vector<const OfflineProfile::Held*> found;
    for (const auto& [id, held] : playinfo.itemInfo)
        if (std::count(types.begin(), types.end(), offlineColumn("TAB_Item", id, "Type"))) found.push_back(&held);
    return found;
}

void UserDataState::updateKillBossCount() {
    playinfo.nowDayKillBossCount++;
    if (playinfo.myMaxlevelId >= MAGIC_FROM)
        for (OfflineProfile::Magic& magic : playinfo.magic) magic.proess += 2;
}

void UserDataState::updateKillMonsterCount() {
    playinfo.totalKillNormalMonsterCount++;
    if (playinfo.myMaxlevelId >= MAGIC_FROM)
        for (OfflineProfile::Magic& magic : playinfo.magic) magic.proess += 0.5;
}

void UserDataState::updateLevel() {
    const int64_t won = playinfo.mylevelId++;
    playinfo.plotMapDegree++;
    playinfo.myMaxlevelId = std::max(playinfo.myMaxlevelId, playinfo.mylevelId);
    if (offlineColumn("TAB_Level", won, "Type") == 1) {
        std::vector<Gain> gains;
        for (const auto [id, count] : g_getRandomDropReward(offlineColumn("TAB_Level", won, "BoxReward"), randomNumber))
            gains.push_back({id, count});
        updateItemInfos(gains);
    } else {
        g_checkNeedGuildTask();
    }
    save();
}

void UserDataState::updateLevelByLose() {
    playinfo.mylevelId = std::max<int64_t>(1, playinfo.mylevelId - 1);
    if (offlineColumn("TAB_Level", playinfo.mylevelId, "Type") == 1) playinfo.mylevelId++;
    playinfo.myMaxlevelId = std::max(playinfo.myMaxlevelId, playinfo.mylevelId);
}

void UserDataState::updatePlotMap() {
    if (playinfo.plotMap.stage < 4) return;
    playinfo.plotMap.stage = 0;
    playinfo.plotMap.chapter++;
}

void UserDataState::addHandBookMonster() {
    if (playinfo.mylevelId > CAMPAIGN_STAGES) return;
    for (const auto [id, place] : g_tab<TAB_Level>(playinfo.mylevelId)->u_Monster.pairs()) setMonsterData(id);
}

void UserDataState::setMonsterData(int64_t id) {
    auto& known = playinfo.monster;
    if (std::find(known.begin(), known.end(), id) == known.end()) known.push_back(id);
}

void UserDataState::updateTowerBaseLv() {
    playinfo.towerBaseLv++;
    updateAllHeros();
    g_checkLearnTaskEnd("MapRoad");  // a screen of the offline mode
}

void UserDataState::updateAllHeros() {
    for (auto* row : {&playinfo.towers, &playinfo.downtowers})
        for (OfflineProfile::Tower& slot : *row)
            if (slot.id) slot.lv = std::max(slot.lv, playinfo.towerBaseLv);
}

void UserDataState::updateHeroBaseLv() {
    playinfo.heroBaseLv++;
    if (const auto last = g_tab<TAB_ToolBuild>(int64_t(g_tabSrc<TAB_ToolBuild>().size())))
        playinfo.heroBaseLv = std::min(playinfo.heroBaseLv, last->NeedLv);
}

void UserDataState::updateAllTowerType(int64_t type) {
    const OfflineProfile::Card* card = getActiviData(type);
    const auto tower = card ? getHeroData(card->star, card->Type, card->cls) : g_tab<TAB_Tower>(-1);
    if (!tower) return;
    for (auto* row : {&playinfo.towers, &playinfo.downtowers})
        for (OfflineProfile::Tower& slot : *row)
            if (towerOfType(type)(slot)) slot.id = tower->id;
}

OfflineProfile::Tower* UserDataState::getTowerByPos(int64_t pos) {
    return firstOf(playinfo.towers, [&](auto& slot) { return slot.pos == pos; });
}

OfflineProfile::Tower* UserDataState::getDownTowerByPos(int64_t pos) {
    return firstOf(playinfo.downtowers, [&](auto& slot) { return slot.pos == pos; });
}

int64_t UserDataState::getDownTowerPosById(int64_t id) const {
    const auto* slot = firstOf(playinfo.downtowers, [&](auto& slot) { return slot.id == id; });
    return slot ? slot->pos : 0;
}

int64_t UserDataState::getTowerEmptyPos() const {
    const auto* slot = firstOf(playinfo.towers, [&](auto& slot) {
        return !slot.id && g_tab<TAB_OpenPosition>(slot.pos)->OpenCheck <= playinfo.mylevelId;
    });
    return slot ? slot->pos : 0;
}

int64_t UserDataState::getTowerDownEmptyPos() const {
    const auto* slot = firstOf(playinfo.downtowers, [](auto& slot) { return slot.id != 0; });
    return slot ? slot->pos : 0;
}

int64_t UserDataState::getTowerNum(int64_t type, int64_t lv) const {
    return std::count_if(playinfo.towers.begin(), playinfo.towers.end(),
                         [&](auto& slot) { return slot.lv >= lv && towerOfType(type)(slot); });
}

int64_t UserDataState::getDownTowerNum(int64_t type, int64_t lv) const {
    const bool single = g_tab<TAB_Guide>(playinfo.learnTaskId)->Locked == 1;
    int64_t number = 0;
    for (const OfflineProfile::Tower& slot : playinfo.downtowers)  // a card of level n was merged from 2^(n - 1)
        if (slot.lv >= lv && towerOfType(type)(slot))
            number += single ? 1 : int64_t(1) << std::clamp<int64_t>(slot.lv - 1, 0, 40);
    return number;
}

int64_t UserDataState::getHeroStar(int64_t type, int64_t cls) const {
    return firstRow<TAB_Tower>([&](auto& row) { return row.Type == type && row.Class == cls; })->Star;
}

RowOf<TAB_Tower> UserDataState::getHeroData(int64_t star, int64_t type, int64_t cls) const {
    return firstRow<TAB_Tower>([&](auto& row) { return row.Type == type && row.Class == cls && row.Star == star; });
}

RowOf<TAB_Tower> UserDataState::getHeroDataById(int64_t item) const {
    return firstRow<TAB_Tower>([&](auto& row) { return row.u_Need.size() && row.u_Need[0] == item; });
}

const OfflineProfile::Card* UserDataState::getActiviData(int64_t type) const {
    for (const auto& cards : playinfo.heroStar)
        for (const OfflineProfile::Card& card : cards)
            if (card.Type == type && card.isselect) return &card;
    return nullptr;
}

int64_t UserDataState::getTowerStar(int64_t type, int64_t cls) const {
    for (const auto& cards : playinfo.heroStar)
        for (const OfflineProfile::Card& card : cards)
            if (card.Type == type && card.cls == cls) return card.star;
    return 0;
}

RowOf<TAB_Tool> UserDataState::getNowBaseTowerData() const {
    return firstRow<TAB_Tool>([&](auto& row) { return row.Type == 0 && row.Star == playinfo.towerBaseLv; });
}

const std::vector<OfflineProfile::Chip>& UserDataState::initSlugData() {
    playinfo.SlugSum.assign(CHIPS, {});
    for (int64_t pos = 1; pos <= CHIPS; pos++) playinfo.SlugSum[size_t(pos - 1)].pos = pos;
    return playinfo.SlugSum;
}

std::vector<const OfflineProfile::Chip*> UserDataState::getSlugData() const {
    std::vector<const OfflineProfile::Chip*> held;
    for (const OfflineProfile::Chip& chip : playinfo.SlugSum)
        if (chip.id) held.push_back(&chip);
    return held;
}

void UserDataState::newSlugData(const TAB_SlugMain& row) {
    OfflineProfile::Chip* free = firstOf(playinfo.SlugSum, [](auto& chip) { return !chip.id; });
    if (free) *free = {row.UpSlug1Gp, 0, {}, row.Lv, free->pos, offlineColumn("TAB_Item", row.UpSlug1Gp, "Type")};
}

static OfflineProfile::Offer offerOf(const TAB_ShopBuy& row) {
    return {row.u_Goods[0], row.u_Goods[1], row.u_Cost.pairs(), false};
}

void UserDataState::getMaterialsShopData() {
    playinfo.materialsShopDatas.clear();
    for (const TAB_ShopBuy& row : g_tabSrc<TAB_ShopBuy>())
        if (row.Type == 2) playinfo.materialsShopDatas[row.Number] = offerOf(row);
}

void UserDataState::getSlugShopData() {
    playinfo.slugShopDatas.clear();
    for (int64_t slot = 1;; slot++) {
        const auto rows = g_tabSrc<TAB_ShopBuy>([&](auto& row) { return row.Type == 1 && row.Number == slot; });
        if (rows.empty()) return;
        int64_t total = 0;
        for (const TAB_ShopBuy* row : rows) total += row->Weight;
        int64_t drawn = randomNumber(1, total);
        for (const TAB_ShopBuy* row : rows)
            if ((drawn -= row->Weight) <= 0) {
                playinfo.slugShopDatas[slot] = offerOf(*row);
                break;
            }
    }
}

std::vector<UserDataState::Technology> UserDataState::getAllTechnology() const {
    std::vector<Technology> held;
    for (const TAB_Technology& row : g_tabSrc<TAB_Technology>())
        if (playinfo.itemInfo.count(row.id)) held.push_back({row.id, row.ItemType, row.Level, getItemCount(row.id)});
    return held;
}

void UserDataState::changeHeroTechnology(const OfflineProfile::Worn& change) {
    auto& all = playinfo.heroTechnology;
    auto* worn = firstOf(all, [&](auto& worn) { return worn.type == change.type && worn.pos == change.pos; });
    if (worn)
        worn->id = change.id;
    else
        all.push_back(change);
}

void UserDataState::unloadHeroTechnology(int64_t type, int64_t pos) {
    auto& all = playinfo.heroTechnology;
    all.erase(std::remove_if(all.begin(), all.end(), [&](auto& worn) { return worn.type == type && worn.pos == pos; }),
              all.end());
}

std::vector<UserDataState::Technology> UserDataState::delDressInTechnology() const {
    std::vector<Technology> left;
    for (Technology held : getAllTechnology()) {
        if (firstOf(playinfo.heroTechnology, [&](auto& worn) { return worn.id == held.id; })) held.num--;
        if (held.num > 0) left.push_back(held);
    }
    return left;
}

void UserDataState::initTaskData() {
    for (const TAB_Mission& row : g_tabSrc<TAB_Mission>()) {
        const auto [task, fresh] = playinfo.taskData.try_emplace(row.Condition);
        task->second = {0, 0, fresh ? row.id : task->second.taskId};
    }
}
