#pragma once
#include <map>

#include "frame/state.h"
#include "proto/resonate.h"

// The resonance tower. A hero in one of its grids gets the level of the lowest of the player's top heroes.
struct ResonanceState : Listener {
    std::vector<int64_t> hero;                   // the top heroes, by id
    std::map<int64_t, resonate::Grid> resonate;  // the unlocked grids by their number, from 1

    ResonanceState();
    const resonate::Grid* isResonateHero(int64_t heroid) const;  // the hero's grid, or null
    int64_t unlocked() const { return resonate.empty() ? 0 : resonate.rbegin()->first; }
    static int64_t coolsFor(const resonate::Grid&);  // seconds until it takes a hero again

    bool isOpend() const;            // the player has used the tower
    bool reddotGirdMatrial() const;  // the player can pay for the next grid
};

extern Module<ResonanceState> ResonanceCache;
