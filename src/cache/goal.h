#pragma once
#include <string>
#include <vector>

#include "proto/item.h"

// A goal with a reward to claim, such as a task, an achievement or a box. A screen and its red dot read the same list.
struct Goal {
    int64_t key = 0;  // the id that a claim sends
    std::string text;
    int64_t have = 0, need = 0;
    bool claimed = false;
    std::vector<item::Award> rewards;
    std::string progress = {};  // shown in place of "have/need"
    bool waits = false;         // only takes time: there is no screen to lead the player to

    bool reached() const { return have >= need; }
    bool claimable() const { return !claimed && reached(); }
};

bool anyClaimable(const std::vector<Goal>&);
std::vector<Goal> byState(std::vector<Goal>);  // claimable, open, claimed; otherwise in the order they had
