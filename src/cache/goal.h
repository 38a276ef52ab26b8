#pragma once
#include <string>
#include <vector>

#include "proto/item.h"

// Something to reach and then to claim: a task, an achievement, a box. A screen and its red dot read the same list.
struct Goal {
    int64_t key = 0;  // what its claim sends
    std::string text;
    int64_t have = 0, need = 0;
    bool claimed = false;
    std::vector<item::Award> rewards;
    std::string progress = {};  // other words than "have/need"
    bool waits = false;         // time alone brings it: there is nowhere to go

    bool reached() const { return have >= need; }
    bool claimable() const { return !claimed && reached(); }
};

bool anyClaimable(const std::vector<Goal>&);
std::vector<Goal> byState(std::vector<Goal>);  // claimable, open, claimed; otherwise in the order they had
