#pragma once
#include "frame/state.h"
#include "proto/temple.h"

// The hall that leads to the adventure modes, and the seats of the hall of heroes.
struct AdventureState : Listener {
    std::vector<temple::Seat> bosslist;

    AdventureState();
    bool holdsSeat() const;

    bool reddotMainHome() const;
    bool reddotHallRow(int64_t position) const;  // position: a row of TAB_Adventure; the player's level isn't checked
    bool reddotAdvTemple() const;
    void markArenaTierSeen() const;  // call when the hall of heroes opens: hides its dot for this arena tier
};

extern Module<AdventureState> AdventureCache;
