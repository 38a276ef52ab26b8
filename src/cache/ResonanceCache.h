#pragma once
#include <map>

#include "frame/state.h"
#include "proto/resonate.h"

// The resonance tower: heroes in its grids stand at the level of the lowest of the player's top heroes.
struct ResonanceState : Listener {
    std::vector<int64_t> hero;                   // the top heroes, by id
    std::map<int64_t, resonate::Grid> resonate;  // the unlocked grids by their number, from 1

    ResonanceState();
    const resonate::Grid* isResonateHero(int64_t heroid) const;  // the grid that it stands in, or null
    int64_t unlocked() const { return resonate.empty() ? 0 : resonate.rbegin()->first; }
    static int64_t coolsFor(const resonate::Grid&);  // seconds until it takes a hero again

    bool isOpend() const;            // the player has used the tower
    bool reddotGirdMatrial() const;  // the next grid can be paid for
};
extern Module<ResonanceState> ResonanceCache;
