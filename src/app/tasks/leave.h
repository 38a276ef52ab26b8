#pragma once
#include <cstdint>

// Sends the player to a place of TAB_Source, or tells which gate holds it closed. The tasks screen stays open beneath
// it, unless the completion banner has opened it on the border layer: there it would hide the place, so it closes with
// its popup.
void leaveDailyFor(int64_t sourceId);
