#pragma once
#include "cache/ActivityCache.h"

// One button of the city's activity bar: a category, an activity of its own, or an offer that the client adds.
struct BarEntry {
    int64_t key = 0;                            // its `outside`, or the kind of a built-in offer
    const TAB_ActivityDescribe* row = nullptr;  // never null
    ActivityPtr record;                         // only of an activity that has a button of its own
    bool entrance = false;                      // its screen is opened with `outside`
    bool (*func)() = nullptr;                   // the red dot of a built-in offer

    bool operator==(const BarEntry&) const = default;
};

struct BarEntries {
    std::vector<BarEntry> top, right;  // sorted by key
};

BarEntries formatEventsAct();

int64_t getActExitTimes(const TAB_ActivityDescribe&);  // what a button of the top row counts down to; 0: nothing
void openBarEntry(const BarEntry&, bool top);
