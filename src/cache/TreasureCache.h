#pragma once
#include "cache/ItemCache.h"
#include "frame/listener.h"
#include "frame/state.h"
#include "proto/treasure.h"

// The player's treasure schemes: named sets of four treasures, by slot, 0 where one is empty.
struct TreasureState : Listener {
    static constexpr int64_t SLOTS = 4;
    std::vector<treasure::Scheme> schemelist;  // the unlocked ones, by their number

    TreasureState();
    treasure::Scheme* scheme(int64_t configid);              // null when it is not unlocked
    const treasure::Scheme* schemeOf(int64_t itemid) const;  // the first that holds this treasure, or null
    void setSchemeAvailability();                            // empties the slots whose treasures have left the bag
};
extern Module<TreasureState> TreasureCache;
