#pragma once
#include "frame/value.h"
#include "proto/battle.h"
#include "proto/item.h"
#include "proto/lineup.h"
#include "tables/lineup.h"

class UIBase;
struct RunningBattle;

// These functions open UILine, the scene in which the player edits line-ups and watches battles. Each fight type has
// its own scene; if it is open already, it stays as it is. A feature's NAME_mode.cpp says which arguments it reads.

// Opens the scene in which the player arranges his heroes and starts the challenge:
//     openScene({{"_type", FIGHT_TYPE_2000}, {"line_type", TOWER_LINEUP}, {"uifrom", "UITower"}});
// With the argument `nextlevel` it shows no editing view. Then call changeFunc (kit/line_scene.h) at once.
UIBase& openScene(const Value& args);

// A battle that the server has decided, with what the scene and the result screen need to know.
struct Fight {
    int64_t type = 0;              // FIGHT_TYPE_…
    int64_t lineup = MAIN_LINEUP;  // the type of the line-up that fought
    std::string rival{}, description{};
    std::vector<item::Award> award{};
    // What the fight type's mode needs to resume the battle and to show its result. Each mode has its own fields.
    Value more{};
    Value args{};         // for the scene: uifrom, aviewbase
    bool unseen = false;  // skips the battle and shows only its result
};

std::shared_ptr<RunningBattle> battleOf(const battle::BattleData&, const Fight&);
std::shared_ptr<RunningBattle> battleOf(const std::vector<battle::BattleData>& series, const Fight&);
// Plays the battle in a new scene. An open scene of the same type is closed.
void playBattle(const battle::BattleData&, const Fight&);
void playBattle(const std::vector<battle::BattleData>& series, const Fight&);
void fightInBackground(const battle::BattleData&, const Fight&);  // the result opens when the battle's time is over

// Call this first when the player enters a mode: shows a battle of this type that is still running, else returns false.
bool resumeBattle(int64_t type, int64_t lineType = MAIN_LINEUP, const Value& args = {});

// Opens a line-up for editing, without a fight. Then the screen `from` opens again, with `page` as its selectPage.
void editLineup(int64_t lineType, const std::string& from = "", int64_t page = 1);

const lineup::Lineup& savedLineup(int64_t lineType);  // includes a change that the server has yet to confirm
// The saved line-up. If it has no heroes, a copy of the main line-up instead. The supreme competition's peak copies the
// line-up of the rank matches.
lineup::Lineup startingLineup(int64_t lineType);
void seedLineup(int64_t lineType);  // saves startingLineup() if the server has no heroes for this type yet

bool hasHero(const lineup::Lineup&);                                    // without counting the reinforcement
void saveLineup(const lineup::Lineup&, const std::string& toast = "");  // the toast shows once the server has taken it

extern bool g_need_change_hook_formation;  // the main line-up was edited: the idle stage must redraw, and resets this
