#include "cache/activity.h"

#include <algorithm>
#include <utility>

#include "tables/activity.h"

int64_t conditionOf(const Rule& rule, size_t n) {
    return n >= 1 && n <= rule.condition.size() ? rule.condition[n - 1] : 0;
}

int64_t copiesLeft(const Rule& offer) {
    return std::max<int64_t>(0, conditionOf(offer, offer::COPIES) - conditionOf(offer, offer::TAKEN));
}

std::vector<item::Award> awardsOf(const std::vector<activity::ActivityReward>& lines) {
    std::vector<item::Award> awards;
    for (const activity::ActivityReward& line : lines)
        awards.push_back({.configid = line.configid, .count = line.count});
    return awards;
}

activity::ActivityReward firstOf(const std::vector<activity::ActivityReward>& lines) {
    return lines.empty() ? activity::ActivityReward{} : lines[0];
}

Goal goalOf(const Rule& rule) {
    const auto way = g_tab<TAB_ActivityJump>(rule.ruletype);
    return {.key = rule.index,
            .text = rule.describe,
            .have = rule.progress,
            .need = conditionOf(rule),
            .claimed = claimed(rule),
            .rewards = awardsOf(rule.award),
            .waits = way && !way->Jumpid && !way->JumpActType};
}

std::vector<Goal> goalsOf(const std::vector<Rule>& rules) {
    std::vector<Goal> goals;
    for (const Rule& rule : rules) goals.push_back(goalOf(rule));
    return goals;
}

template <class At>
static const Rule* firstWith(At from, At to, int64_t Rule::*field, int64_t value) {
    const At found = std::find_if(from, to, [=](const Rule& one) { return one.*field == value; });
    return found == to ? nullptr : &*found;
}

const Rule* ActivityRecord::ruleAt(int64_t index) const {
    return firstWith(rule.begin(), rule.end(), &Rule::index, index);
}

Rule* ActivityRecord::ruleAt(int64_t index) { return const_cast<Rule*>(std::as_const(*this).ruleAt(index)); }

const Rule* ActivityRecord::firstRule(int64_t type) const {
    return firstWith(rule.begin(), rule.end(), &Rule::ruletype, type);
}

const Rule* ActivityRecord::lastRule(int64_t type) const {
    return firstWith(rule.rbegin(), rule.rend(), &Rule::ruletype, type);
}

std::vector<Rule> ActivityRecord::rulesOf(int64_t type) const {
    std::vector<Rule> found;
    for (const Rule& one : rule)
        if (one.ruletype == type) found.push_back(one);
    return found;
}
