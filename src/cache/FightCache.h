#pragma once
#include <functional>
#include <map>

#include "battle/battle_table.h"
#include "frame/state.h"
#include "proto/item.h"

// A battle that the server has decided and whose result the player has not seen yet.
struct RunningBattle {
    int64_t type = 0;                    // the fight type under which it is shown and ended
    std::shared_ptr<BattleTable> table;  // never null
    std::string fight_des, rightName;
    std::vector<item::Award> award;
    Value otherData;      // what its mode needs to resume and to end it
    bool unseen = false;  // settled at once: nothing but its result is shown

    // A series: all its battles, each a BattleTable or the id of one that has yet to be fetched, and the running one.
    std::vector<Value> datalist;
    int64_t dataIndex = 1;

    int64_t began = 0;       // on the device's clock
    double endTime = 0;      // likewise; nobody who watches has to keep to it
    BattlePosition stopped;  // where the player left it,
    int64_t changeTime = 0;  // and when

    bool won() const { return table->returncode == 1; }
    bool isLast() const { return dataIndex >= int64_t(datalist.size()); }
    const Value& next() const { return datalist[size_t(dataIndex)]; }  // unless it is the last
    void moveOn(std::shared_ptr<BattleTable> next);                    // to the beginning of the series' next battle

    // What result screens are opened with: fight_type, battleData, award (see rewardsOf), fight_des, leftName,
    // rightName, and where the battle has them appearanceData, fightdata, position and planewar_g_type.
    Value endRecord() const;
    Value awardValue() const;
    Value notesValue() const;  // a shared vector of battle::NoteItem
};
using RunningBattlePtr = std::shared_ptr<RunningBattle>;

// The running battles, one of each fight type. A battle goes on when the player leaves the scene: once the time that it
// would have taken is over, its result opens wherever he is. One whose scene is open is left to the scene.
struct FightState : Listener {
    void calFightTimes(RunningBattlePtr);  // keeps it, in place of the last one of its type; its time counts from now
    void setBattleData(const RunningBattle&, BattlePosition stopped);  // nothing for one that is not kept
    void removeBattleData(int64_t type);
    void openFightResult(int64_t type);  // now, unless its scene is open

    RunningBattlePtr find(int64_t type) const;  // null when none runs

    bool isUnseen(int64_t time) const;  // what happened at this time of the device came with a battle that still runs

private:
    std::map<int64_t, RunningBattlePtr> _battles;
    std::shared_ptr<char> _ticking;  // the timer ends with it
    void tickLater();
    void scheduleCall();
    static void markCity();
};
extern Module<FightState> FightCache;

// How the battles of a fight type end. Types that say nothing end with showWinOrLose.
struct FightEnding {
    using ShowResult = void (*)(const RunningBattle&, bool watched);  // watched: it has ended in the scene
    using GoesOn = bool (*)(const RunningBattlePtr&);  // unwatched, each second once it is due; false: it ends now
    FightEnding(int64_t type, ShowResult, GoesOn);
};
void showResult(const RunningBattle&, bool watched);
void showWinOrLose(const RunningBattle&, bool watched);  // no UILose under a guide
void showLose(const RunningBattle&, bool watched, const Value& record);
bool goOnWithSeries(const RunningBattlePtr&);  // whose battles have all arrived

bool isSceneOpen(int64_t type);

// The speed of battles, as the device keeps it for the player: 1 to 3.
int battleSpeed();
void setBattleSpeed(int index);
double speedFactor(int index);
