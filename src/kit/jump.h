#pragma once
#include <string_view>

#include "tables/source.h"

// The places of the game are the rows of TAB_Source.

// Leads the player to a place. Closes the screens that are in the way and updates the main bar. If the place is still
// locked, he is told why, and the result is false. If he only lacks a guild, the list of guilds opens; else nothing
// changes.
bool goToPlace(int64_t sourceId);

// Shows a battle that began at this place and still runs in the background. `place` is a screen's name. False if there
// is none.
bool resumeBattleAt(std::string_view place);

// Like goToPlace, but doesn't check whether the place is locked or has a running battle. Use it only to lead the player
// back to where he was, and for the lists within a page.
void g_openUIBySouceType(int64_t sourceId, int64_t rankType = 0);  // rankType: which leaderboard

bool g_checkCanJump(const TAB_Source&);  // true if the place is open to the player; else he is told why not
bool g_checkCanJump(int64_t sourceId);
PlayerProgress playerProgress();  // for closedGate

// What other screens can ask of the main bar.
struct MainBar {
    virtual ~MainBar() = default;
    // Does the same as a tap on the button. False if that is still locked; the player has been told so.
    virtual bool touchBtnFunc(std::string_view button) = 0;
    virtual void removeGuildWeek() = 0;  // removes the hint at the idle stage
};

bool touchMainBar(std::string_view button);  // also true if there is no bar, or no such button
void removeIdleHint();
