#pragma once
#include <map>
#include <string>
#include <vector>

#include "proto/battle.h"
#include "tables/table.h"

// The star conditions of the treasure war and the purgatory tower are rows of TAB_PurgatoryTask. StarFacts has what
// they depend on.
struct StarFacts {
    std::map<int64_t, int64_t> races, professions;  // number of heroes of each in the line-up
    int64_t formationid = 0;
    bool reinforced = false, won = false;
    int64_t round = 0;
    int64_t dead = 0;           // dead heroes, including those replaced by the reinforcement
    double lowestHealth = 100;  // of the surviving heroes, in percent

    void addHero(int64_t configid);  // a hero of the line-up; counts as dead until addFighter
    void addFighter(const battle::WarriorInfo&, int64_t health);  // a hero who is on the field
    std::vector<int64_t> met(const List& conditions) const;
};

constexpr size_t MOST_STARS = 3;

struct ConditionLine {
    std::string text;
    bool met = false;
};

// Always three lines. If there are fewer conditions, the last lines are empty.
std::vector<ConditionLine> conditionLines(const List& conditions, const std::vector<int64_t>& met);
