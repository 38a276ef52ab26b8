#pragma once
#include "frame/value.h"
#include "proto/battle.h"
#include "proto/item.h"
#include "proto/lineup.h"
#include "tables/lineup.h"

class UIBase;
struct RunningBattle;

// The ways into the scene in which line-ups are edited and battles are fought (UILine). There is one scene for each
// fight type; where it is open already, these leave it as it is. What a fight type reads of its arguments is told in
// its feature's NAME_mode.cpp.

// The scene in which the player arranges his heroes and challenges:
//     openScene({{"_type", FIGHT_TYPE_2000}, {"line_type", TOWER_LINEUP}, {"uifrom", "UITower"}});
// With `nextlevel` it shows no editing view: call changeFunc at once (kit/line_scene.h).
UIBase& openScene(const Value& args);

// A battle that the server has decided, as a mode hands it over.
struct Fight {
    int64_t type = 0;              // FIGHT_TYPE_…
    int64_t lineup = MAIN_LINEUP;  // the type of the line-up that fought
    std::string rival{}, description{};
    std::vector<item::Award> award{};
    // Kept with the battle for its result: bossId, openpos, position, fightdata, changeRivaldata, fightlog.
    Value more{};
    Value args{};         // for the scene: uifrom, aviewbase
    bool unseen = false;  // settled at once: nothing but its result is shown
};
std::shared_ptr<RunningBattle> battleOf(const battle::BattleData&, const Fight&);
std::shared_ptr<RunningBattle> battleOf(const std::vector<battle::BattleData>& series, const Fight&);
// Plays it in a scene of its own. One of the same type that is open gives way.
void playBattle(const battle::BattleData&, const Fight&);
void playBattle(const std::vector<battle::BattleData>& series, const Fight&);
void fightInBackground(const battle::BattleData&, const Fight&);  // its result opens when its time is over

// What the entry of a mode does first: shows the battle of this type that is still running. False when none is.
bool resumeBattle(int64_t type, int64_t lineType = MAIN_LINEUP, const Value& args = {});

// Edits a line-up without a fight. `from` is the screen that comes back afterwards, with `page` as its selectPage.
void editLineup(int64_t lineType, const std::string& from = "", int64_t page = 1);

const lineup::Lineup& savedLineup(int64_t lineType);  // or as it is being saved
// The same; until it holds a hero a copy of the main one, that of the supreme peak of the rank
// matches'.
lineup::Lineup startingLineup(int64_t lineType);
void seedLineup(int64_t lineType);  // saves that copy, for a server that wants a team before the player edits one

bool hasHero(const lineup::Lineup&);                                    // on the grid: a reinforcement is not enough
void saveLineup(const lineup::Lineup&, const std::string& toast = "");  // the toast shows once the server has taken it

extern bool g_need_change_hook_formation;  // the main line-up has been edited: for the idle stage, which clears it
