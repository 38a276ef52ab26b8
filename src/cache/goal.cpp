#include "cache/goal.h"

#include <algorithm>

bool anyClaimable(const std::vector<Goal>& goals) {
    return std::any_of(goals.begin(), goals.end(), [](const Goal& goal) { return goal.claimable(); });
}

std::vector<Goal> byState(std::vector<Goal> goals) {
    const auto order = [](const Goal& goal) { return goal.claimed ? 2 : goal.reached() ? 0 : 1; };
    std::stable_sort(goals.begin(), goals.end(), [&](const Goal& a, const Goal& b) { return order(a) < order(b); });
    return goals;
}
