#pragma once
#include "practice/world.h"

namespace practice {

// The praise that a role has given in one ranking. Keep one for each: Kept<Praises>.
class Praises {
public:
    int64_t today(const Session&) const;
    int64_t received(int64_t playerid) const;  // total praises of this player, from everybody
    // The places, from 1, that the role can still praise today. `limitRow` is a row of TAB_Thumbsup.
    std::vector<int64_t> open(const Session&, const std::vector<int64_t>& ranking, int64_t limitRow) const;
    std::vector<item::Award> give(Session&, const std::vector<int64_t>& ranking, int64_t place, int64_t limitRow);

    KEEP(_day, _praised, _counts)

private:
    int64_t _day = 0;
    std::set<int64_t> _praised;  // players praised on `_day`
    std::map<int64_t, int64_t> _counts;
};
}  // namespace practice
