#pragma once
#include "frame/state.h"
#include "proto/temple.h"

// The hall from which the adventure modes are entered, and the seats of the hall of heroes.
struct AdventureState : Listener {
    std::vector<temple::Seat> bosslist;

    AdventureState();
    bool holdsSeat() const;

    bool reddotMainHome() const;
    bool reddotHallRow(int64_t position) const;  // of TAB_Adventure, whatever the player's level
    bool reddotAdvTemple() const;
    void markArenaTierSeen() const;  // the hall of heroes has been opened at the present arena rank
};
extern Module<AdventureState> AdventureCache;
