#pragma once
#include <algorithm>
#include <array>

#include "cache/activity.h"
#include "tables/activity.h"

// The board of the card-flip activity: nine cards at the positions 1 to 9, row by row, each of one of three kinds.
namespace cardBoard {

enum RuleType : int64_t {
    FIRST_OWN = 9000,  // lower types are missions
    REFRESHES = 9001,
    REFRESH_PRICE = 9002,
    TEMPLATE = 9003,
    FACE = 9004,
    PRIZE = 9005,
    CARD = 9006,
    LINE = 9007,
    FLIP_ITEM = 9009,
};

enum Condition : size_t { POSITION = 2, ITEM = 2 };  // POSITION of faces, cards and lines; ITEM that a flip costs
constexpr int CARDS = 9;
using CardLine = std::array<int, 3>;
constexpr CardLine GROUPS[] = {{1, 2, 3}, {4, 5, 6}, {7, 8, 9}, {1, 4, 7}, {2, 5, 8}, {3, 6, 9}, {1, 5, 9}, {3, 5, 7}};

inline int64_t kindAt(int64_t templateid, int position) {
    return g_tab<TAB_ActivityHeartenCard>(templateid)->u_Mould[size_t(position - 1)];
}

inline std::vector<int64_t> kindsOn(int64_t templateid, const CardLine& line) {
    return {kindAt(templateid, line[0]), kindAt(templateid, line[1]), kindAt(templateid, line[2])};
}

inline bool matches(const TAB_ActivityHeartenPrice& prize, const std::vector<int64_t>& kinds) {  // in any order
    const std::vector<int64_t> team(prize.u_Team.begin(), prize.u_Team.end());
    return prize.PriceType > 0 && std::is_permutation(team.begin(), team.end(), kinds.begin(), kinds.end());
}

inline const TAB_ActivityHeartenPrice* prizeFor(const std::vector<int64_t>& kinds) {  // or null
    for (const TAB_ActivityHeartenPrice& prize : g_tabSrc<TAB_ActivityHeartenPrice>())
        if (matches(prize, kinds)) return &prize;
    return nullptr;
}
}  // namespace cardBoard
