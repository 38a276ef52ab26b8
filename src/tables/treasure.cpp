#include "tables/treasure.h"

bool treasuresOpen(int64_t lv, int64_t worldLv) {
    const auto rule = g_tab<TAB_TreasureRule>(1);
    return rule && ((lv >= rule->OpenLv && worldLv >= rule->OpenWorldLv) || lv >= rule->OpenLv2);
}

const TAB_Treasure* nextStar(const TAB_Treasure& from) {
    for (const TAB_Treasure& row : g_tabSrc<TAB_Treasure>())
        if (row.Type == from.Type && row.Grade == from.Grade && row.Position == from.Position &&
            row.Star == from.Star + 1)
            return &row;
    return nullptr;
}
int64_t keptAttributes(const TAB_Treasure& treasure) {
    for (const List::Pair& grade : g_tab<TAB_TreasureRule>(1)->u_RandomGrade.pairs())
        if (grade.id == treasure.Grade) return grade.count;
    return 0;
}
