#pragma once
#include "cache/owned.h"
#include "frame/state.h"
#include "proto/adventure.h"
#include "tables/adventure.h"

// The board of dispatch missions.
struct DispatchState : Listener {
    std::vector<adventure::Adventure> AdventureList;
    int64_t refreshcount = 0;  // free ones, as of the last list

    DispatchState();
    const adventure::Adventure* mission(int64_t id) const;  // null where there is none, and good until the next message
    bool isDispatched(int64_t heroid) const;
    void noteDispatched(int64_t mission, const std::vector<int64_t>& heroes);  // the answer does not name them

    bool reddotRisks() const;
    bool reddotRisksStage(int64_t id) const;
};
extern Module<DispatchState> DispatchCache;

List::Pair dispatchCost(const TAB_AdventureMission&);  // with the discount of a running activity
List::Pair dispatchCost(const TAB_AdventureMission&, const std::vector<int64_t>& off);  // off[0] percent are taken off
int64_t missionEnd(const adventure::Adventure&);
bool isComplete(const adventure::Adventure&);  // a server need not say so when its time is over
List::Pair speedUpPrice(const TAB_AdventureMission&, int64_t secondsLeft);

// Who can be sent on a mission: one hero of its star, and one of each of its camps.
size_t dispatchSlots(const TAB_AdventureMission&);
bool hasStar(const std::vector<HeroPtr>& party, int64_t star);
bool hasCamp(const std::vector<HeroPtr>& party, int64_t camp);
bool meetsStar(const TAB_AdventureMission&, const std::vector<HeroPtr>& party);
int64_t missingCamp(const TAB_AdventureMission&, const std::vector<HeroPtr>& party);  // the first one; 0 for none
// The weakest of these heroes who meet as much of it as they can.
std::vector<HeroPtr> weakestParty(const TAB_AdventureMission&, std::vector<HeroPtr> free);
