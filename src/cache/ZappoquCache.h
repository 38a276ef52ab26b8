#pragma once
#include "frame/state.h"

// The guild's game of finding the creature, as the server last told it.
struct ZappoquState : Listener {
    static constexpr int64_t CELLS = 6;

    struct {
        int64_t find_count = 0, free_count = 0;  // finds and free refreshes used today
        int64_t refresh_cost = 0;
        int64_t voltrix_flag = 0;  // a bit for each cell that hides the creature
    } info;

    ZappoquState();
    static int64_t found(int64_t flag);  // number of cells that hide the creature

private:
    template <class Answer>
    void follow();
};

extern Module<ZappoquState> ZappoquCache;
