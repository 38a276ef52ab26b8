#pragma once
#include <map>

#include "cache/expedition_board.h"
#include "cache/owned.h"
#include "frame/state.h"
#include "platform/words.h"
#include "tables/ids.h"

// A hero who is lent to a run, or offered to it, with what he wears.
struct LentHero {
    HeroPtr hero;
    std::shared_ptr<std::vector<item::Item>> item;
};

// The expedition's levels, and the run through one of them.
struct ExpeditionState : Listener {
    int64_t levelid = 0;  // under way; 0: none
    std::vector<expedition::ExpeditionLevelInfo> level;
    int64_t stand = 0;
    std::vector<expedition::ExpeditionBlock> blocks;  // of the level that was entered last
    std::vector<expedition::ExpeditionHeroHp> hero;
    std::vector<LentHero> assistances;  // lent to the run
    std::vector<LentHero> assistance;   // offered by the block that was asked last
    std::vector<int64_t> buff;

    ExpeditionState();
    int64_t progressOf(int64_t levelid) const;
    const expedition::ExpeditionBlock* record(int64_t blockid) const;  // null when it has none
    bool isOpened(int64_t blockid) const;
    int64_t hpper(int64_t heroid) const;  // full for a hero without an entry
    const LentHero* lent(int64_t heroid) const;

    // True once in a run for each of its stories: "level", "monster", "signet_10", "mcirc_1", …
    bool tellsFirst(const Words& story);
    // A choice has no answer of its own: its toast shows when the block is pushed as done with.
    void toastOnceDone(int64_t blockid, TextId text) { _toasts[blockid] = text; }

    bool reddotChallenge() const;

private:
    std::map<int64_t, int64_t> _toasts;
    void update(const std::vector<expedition::ExpeditionBlock>& pushed);
    void endRun();
};
extern Module<ExpeditionState> ExpeditionCache;
