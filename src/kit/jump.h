#pragma once
#include <string_view>

#include "tables/source.h"

// The ways into the game's places, the rows of TAB_Source.

// Whether the player may go there now; says why not. The second answer tells the caller to close what covers the place:
// the activity view, and itself.
struct Jump {
    bool jump = false, open = false;
};
Jump g_checkCanJump(const TAB_Source&);
Jump g_checkCanJump(int64_t sourceId);
void g_openUIBySouceType(int64_t sourceId, int64_t rankType = 0);  // rankType: for the leaderboards

PlayerProgress playerProgress();  // for closedGate

// What the main bar offers for it.
struct MainBar {
    virtual ~MainBar() = default;
    virtual void touchBtnFunc(std::string_view button) = 0;  // as if it had been tapped
    virtual void removeGuildWeek() = 0;                      // the hint at the idle stage
};
// These do nothing while the bar is closed.
void touchMainBar(std::string_view button);
void removeIdleHint();
