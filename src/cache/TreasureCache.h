#pragma once
#include <map>

#include "cache/attempts.h"
#include "cache/goal.h"
#include "frame/listener.h"
#include "frame/state.h"
#include "proto/treasure.h"

// A stage of the treasure war. `holdlist` has its cleared levels, with a star for each condition met.
struct WarStage : treasure::Map {
    int64_t starnum = 0;
    const treasure::Hold* hold(int64_t level) const;  // null if the level isn't cleared
};

struct LuckDraw {
    int64_t boxstatus = 0;
    int64_t luckycount = 0, totalcount = 0;      // draws that count for the guarantee; for the boxes
    int64_t free = 0;                            // 0: today's free draw is still available
    std::vector<treasure::DrawLog> mylog, slog;  // the newest first
};

// The treasure war, the lucky draw, and the schemes: named sets of four treasures by slot, where 0 is an empty slot.
struct TreasureState : Listener {
    std::vector<WarStage> maplist;    // the stages that the server has listed
    int64_t count = 0, buycount = 0;  // attempts and purchases left
    int64_t tolstar = 0;
    LuckDraw luckdraw;
    std::map<int64_t, std::set<int64_t>> washLocks;  // by treasure: attributes that a recast keeps
    static constexpr int64_t SLOTS = 4;
    std::vector<treasure::Scheme> schemelist;  // unlocked schemes, sorted by `configid`

    TreasureState();
    const WarStage* mapdata(int64_t stage) const;  // null if it isn't listed
    bool hasStarsFor(int64_t stage) const;         // false if there is no such stage
    bool isStageOpen(int64_t stage) const { return mapdata(stage) && hasStarsFor(stage); }
    Attempts attempts() const;
    static int64_t attemptCap();
    std::vector<Goal> starBoxes(int64_t stage) const;
    std::vector<Goal> drawBoxes() const;

    bool reddotTreasureReward(int64_t stage) const { return mapdata(stage) && anyClaimable(starBoxes(stage)); }
    bool reddotTreasureBox() const { return anyClaimable(drawBoxes()); }
    bool reddotTreasureLuck() const;
    bool reddotTreasureMain() const;
    bool reddotTreasureBuilding() const { return reddotTreasureLuck() || reddotTreasureBox(); }

    treasure::Scheme* scheme(int64_t configid);              // null if it isn't unlocked
    const treasure::Scheme* schemeOf(int64_t itemid) const;  // the first that holds this treasure, or null
    void saveScheme(int64_t configid, const std::vector<int64_t>& itemid);
    void setSchemeAvailability();  // empties the slots whose treasures have left the bag

private:
    void onMapMessage();
    void onLuckMessage();
    void onSchemeMessage();
    void takeStages(const std::vector<treasure::Map>&);
};

extern Module<TreasureState> TreasureCache;
