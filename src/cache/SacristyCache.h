#pragma once
#include "cache/growth_step.h"
#include "cache/hallows.h"
#include "frame/state.h"

// The hallows that the player has unlocked, one for a camp.
struct SacristyState : Listener {
    static constexpr int64_t OPEN_FROM = 80;  // the player's level
    std::vector<Hallow> info;

    SacristyState();
    const Hallow* find(int64_t camp) const;      // null while it is locked
    Hallow of(int64_t camp) const;               // at level 0 while it is locked
    Value getSacristy(const Value& camp) const;  // the same as a record
    GrowthStep levelStep(int64_t camp) const;
    GrowthStep advanceStep(int64_t camp) const;

    // Questions for red dots.
    bool lockReddot(const Value& camp) const;
    bool checkCanLvUp(const Value& camp) const { return levelStep(camp.toInt()).ready(); }
    bool checkCanAdvUp(const Value& camp) const { return advanceStep(camp.toInt()).ready(); }
    bool heroReddot(const Value& camp) const;  // any of the three; without a camp for any camp

private:
    void lockSacristy(const Hallow&);
    void updateSacristy(const Hallow&);
};
extern Module<SacristyState> SacristyCache;
