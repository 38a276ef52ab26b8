#pragma once
#include <map>

#include "cache/expedition_board.h"
#include "cache/owned.h"
#include "frame/state.h"
#include "platform/words.h"
#include "tables/ids.h"

// A hero who is lent or offered to the player for a run, with the items that the hero wears.
struct LentHero {
    HeroPtr hero;
    std::shared_ptr<std::vector<item::Item>> item;
};

// The expedition's levels, and the run through one of them.
struct ExpeditionState : Listener {
    int64_t levelid = 0;  // of the current run; 0: none
    std::vector<expedition::ExpeditionLevelInfo> level;
    int64_t stand = 0;
    std::vector<expedition::ExpeditionBlock> blocks;  // of the level that was entered last
    std::vector<expedition::ExpeditionHeroHp> hero;
    std::vector<LentHero> assistances;  // heroes lent for this run
    std::vector<LentHero> assistance;   // heroes offered by the block that was asked last
    std::vector<int64_t> buff;

    ExpeditionState();
    int64_t progressOf(int64_t levelid) const;
    const expedition::ExpeditionBlock* record(int64_t blockid) const;  // null if there is none
    bool isOpened(int64_t blockid) const;
    int64_t hpper(int64_t heroid) const;  // full health if the server has sent no entry
    const LentHero* lent(int64_t heroid) const;

    // Whether to tell this story now: true only once in a run. The stories are "level", "monster", "signet_10", …
    bool tellsFirst(const Words& story);
    // Shows this toast once the server pushes that the block is done. A choice on a block has no answer of its own.
    void toastOnceDone(int64_t blockid, TextId text) { _toasts[blockid] = text; }

    bool reddotChallenge() const;

private:
    std::map<int64_t, int64_t> _toasts;
    void update(const std::vector<expedition::ExpeditionBlock>& pushed);
    void endRun();
};

extern Module<ExpeditionState> ExpeditionCache;
