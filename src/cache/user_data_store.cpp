// Stores the offline profile on the device as one record, with its fields by name.
#include <charconv>

#include "cache/UserDataCache.h"
#include "frame/game_user_default.h"

static constexpr const char* KEPT = "UserDataCacheInfo";

template <class P, class F>
static void eachField(P& p, F f, const OfflineProfile*) {
    f("learnTaskId", p.learnTaskId);
    f("towers", p.towers);
    f("downtowers", p.downtowers);
    f("fightResult", p.fightResult);
    f("myGold", p.myGold);
    f("myGem", p.myGem);
    f("honr", p.honr);
    f("buyGemCount", p.buyGemCount);
    f("lastBuyGemTime", p.lastBuyGemTime);
    f("nowDay", p.nowDay);
    f("bigSkillProcess", p.bigSkillProcess);
    f("bestHeroBuyFreeCount", p.bestHeroBuyFreeCount);
    f("bestHeroBuyFreeCountLastTime", p.bestHeroBuyFreeCountLastTime);
    f("mylevelId", p.mylevelId);
    f("myMaxlevelId", p.myMaxlevelId);
    f("totalCompurseTowerConunt", p.totalCompurseTowerConunt);
    f("totalKillNormalMonsterCount", p.totalKillNormalMonsterCount);
    f("towerBaseLv", p.towerBaseLv);
    f("heroBaseLv", p.heroBaseLv);
    f("bestNormalCount", p.bestNormalCount);
    f("normalBuyLastTime", p.normalBuyLastTime);
    f("firstBuyHeros", p.firstBuyHeros);
    f("lookDoubleAttackCount", p.lookDoubleAttackCount);
    f("lookDoubleGoldCount", p.lookDoubleGoldCount);
    f("slugShopLastUpdateTime", p.slugShopLastUpdateTime);
    f("materialsShopDatas", p.materialsShopDatas);
    f("slugShopDatas", p.slugShopDatas);
    f("canGetShopOtherRewardCount", p.canGetShopOtherRewardCount);
    f("doubleAttack", p.doubleAttack);
    f("doubleGold", p.doubleGold);
    f("autoCompose", p.autoCompose);
    f("doubleAttackEndTime", p.doubleAttackEndTime);
    f("doubleGoldEndTime", p.doubleGoldEndTime);
    f("autoComposeEndTime", p.autoComposeEndTime);
    f("magic", p.magic);
    f("plotMap", p.plotMap);
    f("plotMapRedPoint", p.plotMapRedPoint);
    f("nowDayKillBossCount", p.nowDayKillBossCount);
    f("heroTechnology", p.heroTechnology);
    f("heroStar", p.heroStar);
    f("itemInfo", p.itemInfo);
    f("heroSlug", p.heroSlug);
    f("monster", p.monster);
    f("infinityLevel", p.infinityLevel);
    f("infinityAddLevel", p.infinityAddLevel);
    f("SlugSum", p.SlugSum);
    f("taskData", p.taskData);
    f("plotMapDegree", p.plotMapDegree);
}

template <class P, class F>
static void eachField(P& p, F f, const OfflineProfile::Tower*) {
    f("id", p.id);
    f("lv", p.lv);
    f("pos", p.pos);
}

template <class P, class F>
static void eachField(P& p, F f, const OfflineProfile::Offer*) {
    f("configid", p.configid);
    f("itemNum", p.itemNum);
    f("u_Cost", p.u_Cost);
    f("isBuy", p.isBuy);
}

template <class P, class F>
static void eachField(P& p, F f, const OfflineProfile::Magic*) {
    f("lv", p.lv);
    f("proess", p.proess);
    f("times", p.times);
    f("isSelect", p.isSelect);
    f("isLock", p.isLock);
}

template <class P, class F>
static void eachField(P& p, F f, const OfflineProfile::PlotMap*) {
    f("chapter", p.chapter);
    f("stage", p.stage);
    f("freeRuns", p.freeRuns);
    f("videoRuns", p.videoRuns);
    f("claimed", p.claimed);
}

template <class P, class F>
static void eachField(P& p, F f, const OfflineProfile::Worn*) {
    f("id", p.id);
    f("type", p.type);
    f("pos", p.pos);
}

template <class P, class F>
static void eachField(P& p, F f, const OfflineProfile::Card*) {
    f("star", p.star);
    f("Type", p.Type);
    f("class", p.cls);
    f("isselect", p.isselect);
}

template <class P, class F>
static void eachField(P& p, F f, const OfflineProfile::Held*) {
    f("itemNum", p.itemNum);
    f("configid", p.configid);
    f("itemNewGet", p.itemNewGet);
}

template <class P, class F>
static void eachField(P& p, F f, const OfflineProfile::Chip*) {
    f("id", p.id);
    f("exp", p.exp);
    f("u_Att", p.u_Att);
    f("lv", p.lv);
    f("pos", p.pos);
    f("Type", p.Type);
}

template <class P, class F>
static void eachField(P& p, F f, const OfflineProfile::Task*) {
    f("process", p.process);
    f("state", p.state);
    f("taskId", p.taskId);
}

template <class P, class F>
static void eachField(P& p, F f, const List::Pair*) {
    f("id", p.id);
    f("count", p.count);
}

static Value stored(int64_t number) { return number; }
static Value stored(double number) { return number; }
static Value stored(bool on) { return on; }
static Value stored(const std::string& text) { return text; }
template <class T>
static Value stored(const std::vector<T>& items);
template <class T>
static Value stored(const std::map<int64_t, T>& items);

template <class T>
static Value stored(const T& record) {
    std::vector<Value::Field> fields;
    eachField(
        record,
        [&](const char* name, const auto& field) {
            fields.push_back({name, stored(field)});
        },
        &record);
    return Value::record(std::move(fields));
}

template <class T>
static Value stored(const std::vector<T>& items) {
    std::vector<Value> all;
    for (const T& item : items) all.push_back(stored(item));
    return Value::list(std::move(all));
}

template <class T>
static Value stored(const std::map<int64_t, T>& items) {
    std::vector<Value::Field> fields;
    for (const auto& [id, item] : items) fields.push_back({std::to_string(id), stored(item)});
    return Value::record(std::move(fields));
}

static void load(const Value& from, int64_t& to) { to = from.toInt(); }
static void load(const Value& from, double& to) { to = from.toReal(); }
static void load(const Value& from, bool& to) { to = from.toBool(); }
static void load(const Value& from, std::string& to) { to = from.toText(); }
template <class T>
static void load(const Value& from, std::vector<T>& to);
template <class T>
static void load(const Value& from, std::map<int64_t, T>& to);

template <class T>
static void load(const Value& from, T& to) {  // missing fields keep their value
    eachField(
        to,
        [&](const char* name, auto& field) {
            if (from.has(name)) load(from[name], field);
        },
        static_cast<const T*>(&to));
}

template <class T>
static void load(const Value& from, std::vector<T>& to) {
    to.clear();
    for (const Value& item : from.items()) load(item, to.emplace_back());
}

template <class T>
static void load(const Value& from, std::map<int64_t, T>& to) {
    to.clear();
    for (const Value::Field& field : from.fields()) {
        int64_t id = 0;
        std::from_chars(field.name.data(), field.name.data() + field.name.size(), id);
        load(field.value, to[id]);
    }
}

void UserDataState::save() const { GameUserDefault::saveLocalData(KEPT, stored(playinfo)); }
void UserDataState::read() { load(GameUserDefault::getLocalData(KEPT), playinfo); }
