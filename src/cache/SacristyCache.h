#pragma once
#include "cache/growth_step.h"
#include "cache/hallows.h"
#include "frame/state.h"

// The hallows that the player has unlocked, at most one for each camp.
struct SacristyState : Listener {
    static constexpr int64_t OPEN_FROM = 80;  // player level that opens them
    std::vector<Hallow> info;

    SacristyState();
    const Hallow* find(int64_t camp) const;  // null while it is locked
    Hallow of(int64_t camp) const;           // at level 0 while it is locked
    GrowthStep levelStep(int64_t camp) const;
    GrowthStep advanceStep(int64_t camp) const;

    // Questions for red dots.
    bool lockReddot(int64_t camp) const;
    bool checkCanLvUp(int64_t camp) const { return levelStep(camp).ready(); }
    bool checkCanAdvUp(int64_t camp) const { return advanceStep(camp).ready(); }
    bool heroReddot(int64_t camp = 0) const;  // any of the three above; camp 0: all camps

private:
    void lockSacristy(const Hallow&);
    void updateSacristy(const Hallow&);
};

extern Module<SacristyState> SacristyCache;
