#pragma once
#include <deque>

#include "frame/state.h"

// The heroes that have been presented to the player since he logged in, and the new ones yet to be presented.
struct HistoryState : Listener {
    struct NewHero {
        int64_t id, configid;
    };

    std::deque<NewHero> showNewHero;  // the first is on show

    void addHeroHistory(int64_t configid) { _heroes.push_back(configid); }
    bool haveHero(int64_t configid) const;
    void addShowNewHero(const NewHero&);
    void openSpriteNew() const;
    bool haveNewHero(int64_t configid) const;

private:
    std::vector<int64_t> _heroes;
};

extern Module<HistoryState> HistoryCache;
