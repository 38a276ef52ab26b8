#pragma once
#include "frame/state.h"
#include "proto/skin.h"
#include "tables/hero.h"

// The skins that the player owns. A skin belongs to a kind of hero; which one is worn stands in the hero's `skinid`.
struct SkinState : Listener {
    std::vector<skin::Skin> skinList;  // as they arrived

    SkinState();
    const skin::Skin* getSkinByConfigid(int64_t configid) const;               // null when it is not owned
    const skin::Skin* getSkinsByHeroid(int64_t kind, int64_t skintype) const;  // of that line, the lowest
    int64_t shownSkin(int64_t kind) const;  // the last one gained for a hero's config id, 0 without one

    static std::vector<const TAB_Skin*> skinsOf(int64_t kind);  // all its rows, owned or not
    // The universal switch: level-ups are paid with the second of their two costs.
    static bool paysOtherwise();
    static void setPaysOtherwise(bool);
    static std::vector<List::Pair> levelCost(const TAB_Skin&);  // by that switch; empty at the top

    // Questions for red dots. `hero` is a hero's id.
    bool reddotSkinMain() const;
    bool reddotSkinEach(int64_t hero) const;         // levelling counts in the main line-up only
    bool reddotSkinEachNotline(int64_t hero) const;  // for any hero
    bool reddotSkinStateByid(int64_t hero) const;    // it wears none, and an item of one lies in the bag
    bool reddotSkinLineupCanup(int64_t hero) const;  // the worn one can be raised; once a login
};
extern Module<SkinState> SkinCache;

bool skinsAreOpen();  // by the player's level
