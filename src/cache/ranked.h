#pragma once
#include <algorithm>

#include "cache/player_card.h"

// One entry of a ranking.
struct Ranked {
    PlayerCard who;
    int64_t place = 0;  // from 1; 0: not ranked
    int64_t value = 0, extra = 0;
    int64_t praise = 0;
    bool canPraise = false;
};

// Turns the rows of an answer into a ranking, in their order. Name the fields for `value` and `extra`:
//     ranked(answer.ranker, &ranking::Ranker::param)
template <class Record>
std::vector<Ranked> ranked(const std::vector<Record>& rows, int64_t Record::*value, int64_t Record::*extra = nullptr) {
    std::vector<Ranked> all;
    for (const Record& row : rows)
        all.push_back({readPlayer(row), int64_t(all.size()) + 1, row.*value, extra ? row.*extra : 0,
                       AnyRecord(row).number({"praise"})});
    return all;
}

// Lets the player praise the rows at these places.
inline std::vector<Ranked> openToPraise(std::vector<Ranked> rows, const std::vector<int64_t>& places) {
    for (Ranked& row : rows) row.canPraise = std::count(places.begin(), places.end(), row.place) > 0;
    return rows;
}
