#pragma once
#include <cstdint>
#include <cstdlib>

// A layer of the otherworld invasion: 19 cells in rows of one, two and three, from the start up to the boss.
namespace invasion {
constexpr int64_t START = 1, EXIT = 19;
constexpr int64_t EASY_LAYER = 3, HARD_LAYER = 4;  // the last layer is one of these two
constexpr int64_t HARD_FROM_FLOOR = 300;           // floor of the climb tower from which the last layer is the hard one
constexpr int64_t HEALTH = 1, FULL_HEALTH = 18;    // attributes of a hero in this mode

enum GridStatus : int64_t { gs_black, gs_out, gs_occ, gs_select, gs_show };
enum GridType : int64_t { gt_empty, gt_targrt, gt_hire, gt_pool, gt_resurrection, gt_relics, gt_shop, gt_mine };

struct Spot {
    int row = 0, column = 0;  // distance from the start cell; columns in half cells, to the right
};

constexpr Spot spotOf(int64_t location) {
    if (location <= START) return {};
    if (location >= EXIT) return {8, 0};
    const int pair = int(location - 2) / 5, within = int(location - 2) % 5;  // a row of two, then one of three
    return within < 2 ? Spot{2 * pair + 1, 2 * within - 1} : Spot{2 * pair + 2, 2 * within - 6};
}

inline bool leadsTo(int64_t from, int64_t to) {
    return spotOf(to).row == spotOf(from).row + 1 && std::abs(spotOf(to).column - spotOf(from).column) == 1;
}
}  // namespace invasion
