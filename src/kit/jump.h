#pragma once
#include <string_view>

#include "tables/source.h"

// The ways into the game's places, the rows of TAB_Source.

// Leads the player there: whatever would lie over the place closes, and the main bar shows where he is. Where it is
// still closed to him it says why, changes nothing and gives false.
bool goToPlace(int64_t sourceId);

// Shows the battle that goes on in the background, instead of the place where it began. False when none does.
bool resumeBattleAt(std::string_view place);

// As goToPlace, without asking the gate or for battles: for a way back, and for a page's own lists.
void g_openUIBySouceType(int64_t sourceId, int64_t rankType = 0);  // rankType: for the leaderboards

bool g_checkCanJump(const TAB_Source&);  // whether the player may go there now; says why not
bool g_checkCanJump(int64_t sourceId);
PlayerProgress playerProgress();  // for closedGate

// What the main bar offers for it.
struct MainBar {
    virtual ~MainBar() = default;
    // As if it had been tapped. False: it opens later, which the player has been told.
    virtual bool touchBtnFunc(std::string_view button) = 0;
    virtual void removeGuildWeek() = 0;  // the hint at the idle stage
};
bool touchMainBar(std::string_view button);  // true where there is no bar or no such button
void removeIdleHint();
