#pragma once
#include "frame/state.h"
#include "proto/skin.h"
#include "tables/hero.h"

// The skins that the player owns. A skin belongs to a kind of hero. A hero's `skinid` says which one it wears.
struct SkinState : Listener {
    std::vector<skin::Skin> skinList;  // as they arrived

    SkinState();
    const skin::Skin* getSkinByConfigid(int64_t configid) const;               // null when it is not owned
    const skin::Skin* getSkinsByHeroid(int64_t kind, int64_t skintype) const;  // the first owned one of this type
    int64_t shownSkin(int64_t kind) const;  // the newest skin for this kind of hero, or 0
    bool isOwned(int64_t item) const;       // has the item or its permanent skin: a second one gives other goods

    static std::vector<const TAB_Skin*> skinsOf(int64_t kind);  // all skins for this kind of hero, owned or not
    // The player's choice to pay level-ups with the second of their two costs. The device stores it.
    static bool paysOtherwise();
    static void setPaysOtherwise(bool);
    static std::vector<List::Pair> levelCost(const TAB_Skin&);  // by that choice; empty at the highest level

    // Questions for red dots. `hero` is a hero's id.
    bool reddotSkinMain() const;
    bool reddotSkinEach(int64_t hero) const;         // a skin can be activated, or raised (only in the main line-up)
    bool reddotSkinEachNotline(int64_t hero) const;  // a skin can be activated or raised
    bool reddotSkinStateByid(int64_t hero) const;    // the hero wears no skin, and the bag has an item for one
    bool reddotSkinLineupCanup(int64_t hero) const;  // the worn skin can rise a level; shown once a login
};

extern Module<SkinState> SkinCache;

bool skinsAreOpen();  // by the player's level
