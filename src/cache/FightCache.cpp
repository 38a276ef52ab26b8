#include "cache/FightCache.h"

#include <algorithm>
#include <cstdlib>

#include "battle/fight_times.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"

Module<FightState> FightCache;

void RunningBattle::moveOn(std::shared_ptr<BattleTable> next) {
    table = std::move(next);
    datalist[size_t(dataIndex++)] = table;
    stopped = {};
}

Value RunningBattle::awardValue() const { return std::make_shared<std::vector<item::Award>>(award); }
Value RunningBattle::notesValue() const { return std::make_shared<std::vector<battle::NoteItem>>(table->notes); }

Value RunningBattle::endRecord() const {
    Value record{{"fight_type", type},     {"battleData", table},       {"award", awardValue()},
                 {"fight_des", fight_des}, {"leftName", g_player.name}, {"rightName", rightName}};
    for (const char* field : {"appearanceData", "fightdata", "position", "planewar_g_type"})
        if (otherData[field]) record = record.with(field, otherData[field]);
    return record;
}

// --- endings ---

namespace {
struct Ending {
    FightEnding::ShowResult showResult = showWinOrLose;
    FightEnding::GoesOn goesOn = nullptr;
};

Ending& endingOf(int64_t type) {
    static std::map<int64_t, Ending> all;
    return all[type];
}

void openKeyed(const char* screen, const RunningBattle& battle, const Value& record) {
    g_openDlgWithNameMore(screen, DlgManager::_window, record.offered()).moreUIType = battle.type;
}
}  // namespace

FightEnding::FightEnding(int64_t type, ShowResult showResult, GoesOn goesOn) { endingOf(type) = {showResult, goesOn}; }
void showResult(const RunningBattle& battle, bool watched) { endingOf(battle.type).showResult(battle, watched); }

void showLose(const RunningBattle& battle, const Value& record) {
    if (!g_manager->find("UIWeakGuide") && !g_manager->find("UIGuide")) openKeyed("UILose", battle, record);
}

void showWinOrLose(const RunningBattle& battle, bool) {
    if (battle.won())
        openKeyed("UIWin", battle, battle.endRecord());
    else
        showLose(battle, battle.endRecord());
}

bool goOnWithSeries(const RunningBattlePtr& battle) {
    if (battle->isLast()) return false;
    battle->moveOn(battle->next().to<BattleTable>());
    FightCache->calFightTimes(battle);
    return true;
}

// --- the store ---

RunningBattlePtr FightState::find(int64_t type) const {
    const auto found = _battles.find(type);
    return found == _battles.end() ? nullptr : found->second;
}

void FightState::calFightTimes(RunningBattlePtr battle) {
    if (battle->table->goundid <= 0) return;
    battle->changeTime = deviceTime();
    if (!battle->began) battle->began = deviceTime();
    battle->endTime = double(deviceTime()) + battleTime(*battle->table, speedFactor(battleSpeed()));
    _battles[battle->type] = battle;
    if (!_ticking) tickLater();
    markCity();
}

bool FightState::isUnseen(int64_t time) const {
    constexpr int64_t AROUND = 1;  // seconds: the server may send the changes shortly before or after the battle
    return std::any_of(_battles.begin(), _battles.end(),
                       [time](const auto& one) { return std::abs(one.second->began - time) <= AROUND; });
}

void FightState::setBattleData(const RunningBattle& battle, BattlePosition stopped) {
    const RunningBattlePtr kept = find(battle.type);
    if (!kept || kept->table != battle.table) return;
    kept->stopped = stopped;
    kept->changeTime = deviceTime();
}

void FightState::removeBattleData(int64_t type) {
    if (_battles.erase(type)) markCity();
}

void FightState::openFightResult(int64_t type) {
    const RunningBattlePtr battle = find(type);
    if (!battle || isSceneOpen(type)) return;
    removeBattleData(type);
    showResult(*battle, false);
}

void FightState::markCity() {
    if (UIBase* city = g_manager->find("UICity")) city->drawUI();
}

void FightState::tickLater() {
    _ticking = std::make_shared<char>();
    g_manager->after(1, [this, still = std::weak_ptr<char>(_ticking)] {
        if (still.expired() || this != &*FightCache) return;  // another player has logged in
        tickLater();
        scheduleCall();
        if (_battles.empty()) _ticking = nullptr;
    });
}

void FightState::scheduleCall() {
    const auto battles = _battles;  // a copy, because the end of a battle changes the map
    for (const auto& [type, battle] : battles) {
        if (battle->endTime > double(deviceTime()) || isSceneOpen(type)) continue;
        const FightEnding::GoesOn goesOn = endingOf(type).goesOn;
        if (!goesOn || !goesOn(battle)) openFightResult(type);
    }
}

bool isSceneOpen(int64_t type) { return g_manager->findMore("UILine", type); }

static std::string speedKey() { return Words{g_player.id, "fight_speed"}.text; }

int battleSpeed() {
    const int64_t index = GameUserDefault::getInteger(speedKey());
    return index == 2 || index == 3 ? int(index) : 1;
}

void setBattleSpeed(int index) { GameUserDefault::setString(speedKey(), std::to_string(index)); }
double speedFactor(int index) { return index == 3 ? 1.5 : index == 2 ? 1.2 : 1; }
