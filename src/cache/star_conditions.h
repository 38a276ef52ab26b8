#pragma once
#include <map>
#include <string>
#include <vector>

#include "proto/battle.h"
#include "tables/table.h"

// The star conditions of the treasure war, rows of TAB_PurgatoryTask, and what they are judged by.
struct StarFacts {
    std::map<int64_t, int64_t> races, professions;  // how many heroes the line-up has of each
    int64_t formationid = 0;
    bool reinforced = false, won = false;
    int64_t round = 0;
    int64_t dead = 0;           // of the line-up, also those whose place the reinforcement has taken
    double lowestHealth = 100;  // in percent, among the living

    void addHero(int64_t configid);                               // of the line-up: dead until addFighter names him
    void addFighter(const battle::WarriorInfo&, int64_t health);  // of those who are on the field
    std::vector<int64_t> met(const List& conditions) const;
};

constexpr size_t MOST_STARS = 3;

struct ConditionLine {
    std::string text;
    bool met = false;
};
// Always three; those beyond the conditions are empty.
std::vector<ConditionLine> conditionLines(const List& conditions, const std::vector<int64_t>& met);
