#pragma once
#include <cstdint>

// Sends the player to a place of TAB_Source, or tells which gate holds it closed. The main bar closes the
// tasks screen on the way. Where the completion banner has opened it on the border layer, over every place, it is
// closed here, with its popup.
void leaveDailyFor(int64_t sourceId);
