#include "tables/treasure.h"

bool treasuresOpen(int64_t lv, int64_t worldLv) {
    const auto rule = g_tab<TAB_TreasureRule>(1);
    return rule && ((lv >= rule->OpenLv && worldLv >= rule->OpenWorldLv) || lv >= rule->OpenLv2);
}
