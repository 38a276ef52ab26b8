#pragma once
#include <map>

#include "battle/battle_table.h"
#include "frame/state.h"
#include "proto/item.h"

// A battle that the server has decided and whose result the player has not seen yet.
struct RunningBattle {
    int64_t type = 0;                    // the fight type, which decides how it is shown and how it ends
    std::shared_ptr<BattleTable> table;  // never null
    std::string fight_des, rightName;
    std::vector<item::Award> award;
    Value otherData;      // what its mode needs to resume and to end it
    bool unseen = false;  // the battle is skipped: the player sees only its result

    // For a series: all its battles, and the number of the running one, counted from 1. Each battle is a BattleTable,
    // or the id of a battle that has yet to be fetched.
    std::vector<Value> datalist;
    int64_t dataIndex = 1;

    int64_t began = 0;       // device time
    double endTime = 0;      // device time; a player who watches may take longer
    BattlePosition stopped;  // where the player left it
    int64_t changeTime = 0;  // when the player left it

    bool won() const { return table->returncode == 1; }
    bool isLast() const { return dataIndex >= int64_t(datalist.size()); }
    const Value& next() const { return datalist[size_t(dataIndex)]; }  // call it only if isLast() is false
    void moveOn(std::shared_ptr<BattleTable> next);  // to the next battle of the series, from its beginning

    // The arguments of result screens: fight_type, battleData, award (see rewardsOf), fight_des, leftName, rightName,
    // and if the battle has them, appearanceData, fightdata, position and planewar_g_type.
    Value endRecord() const;
    Value awardValue() const;
    Value notesValue() const;  // a shared vector of battle::NoteItem
};

using RunningBattlePtr = std::shared_ptr<RunningBattle>;

// The running battles, at most one of each fight type. A battle goes on when the player leaves its scene. When its time
// is over, the result opens wherever he is. While the scene is open, the scene itself ends the battle.
struct FightState : Listener {
    void calFightTimes(RunningBattlePtr);  // stores it, and replaces the last one of its type; its time begins now
    void setBattleData(const RunningBattle&, BattlePosition stopped);  // ignored if the battle isn't stored
    void removeBattleData(int64_t type);
    void openFightResult(int64_t type);  // at once, unless the battle's scene is open

    RunningBattlePtr find(int64_t type) const;  // null when none runs

    // True if what happened at this device time came with a battle that still runs: the player hasn't seen its end yet.
    bool isUnseen(int64_t time) const;

private:
    std::map<int64_t, RunningBattlePtr> _battles;
    std::shared_ptr<char> _ticking;  // the timer stops when this is reset
    void tickLater();
    void scheduleCall();
    static void markCity();
};

extern Module<FightState> FightCache;

// Defines how the battles of a fight type end. The default is showWinOrLose.
struct FightEnding {
    using ShowResult = void (*)(const RunningBattle&, bool watched);  // watched: the battle has ended in its scene
    // Called each second when a battle's time is over and its scene is closed. True: the battle goes on.
    using GoesOn = bool (*)(const RunningBattlePtr&);
    FightEnding(int64_t type, ShowResult, GoesOn);
};

void showResult(const RunningBattle&, bool watched);
void showWinOrLose(const RunningBattle&, bool watched);  // doesn't open UILose while a guide is visible
void showLose(const RunningBattle&, const Value& record);
bool goOnWithSeries(const RunningBattlePtr&);  // a GoesOn for series whose battles have all arrived

bool isSceneOpen(int64_t type);

// The speed of battles, 1 to 3. The device stores it for each player.
int battleSpeed();
void setBattleSpeed(int index);
double speedFactor(int index);
