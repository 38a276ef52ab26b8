#pragma once
#include "cache/owned.h"
#include "frame/state.h"
#include "proto/adventure.h"
#include "tables/adventure.h"

// The board of dispatch missions.
struct DispatchState : Listener {
    std::vector<adventure::Adventure> AdventureList;
    int64_t refreshcount = 0;  // free refreshes left, as of the last list

    DispatchState();
    const adventure::Adventure* mission(int64_t id) const;  // null if there is none; valid until the next message
    bool isDispatched(int64_t heroid) const;
    void noteDispatched(int64_t mission, const std::vector<int64_t>& heroes);  // the start's answer has no heroes

    bool reddotRisks() const;
    bool reddotRisksStage(int64_t id) const;
};

extern Module<DispatchState> DispatchCache;

List::Pair dispatchCost(const TAB_AdventureMission&);  // with the discount of a running activity
List::Pair dispatchCost(const TAB_AdventureMission&, const std::vector<int64_t>& off);  // off[0]: discount in percent
int64_t missionEnd(const adventure::Adventure&);
bool isComplete(const adventure::Adventure&);  // the server says so, or the mission's time is over
List::Pair speedUpPrice(const TAB_AdventureMission&, int64_t secondsLeft);

// A mission needs one hero with enough stars, and one hero of each camp that it names.
size_t dispatchSlots(const TAB_AdventureMission&);
bool hasStar(const std::vector<HeroPtr>& party, int64_t star);
bool hasCamp(const std::vector<HeroPtr>& party, int64_t camp);
bool meetsStar(const TAB_AdventureMission&, const std::vector<HeroPtr>& party);
int64_t missingCamp(const TAB_AdventureMission&, const std::vector<HeroPtr>& party);  // first camp without a hero, or 0
// The weakest heroes of `free` that meet these conditions, or as many of them as possible.
std::vector<HeroPtr> weakestParty(const TAB_AdventureMission&, std::vector<HeroPtr> free);
