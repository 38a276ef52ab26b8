#include "tables/hero.h"

LevelCost heroLevelCost(int64_t level, int64_t levels) {
    LevelCost cost;
    for (const auto& row : g_tabSrc<TAB_HeroExp>())
        if (row.id >= level && row.id - level < levels) {
            cost.exp += row.Exp;
            cost.gold += row.u_Consume[0][1];
        }
    return cost;
}
