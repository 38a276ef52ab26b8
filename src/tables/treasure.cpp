#include "tables/treasure.h"

#include <algorithm>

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

const TAB_TreasureLevel& treasureLevel(int64_t stage, int64_t level) {
    for (const TAB_TreasureLevel& row : g_tabSrc<TAB_TreasureLevel>())
        if (row.Stage == stage && row.Level == level) return row;
    return *g_tab<TAB_TreasureLevel>(-1);
}

std::vector<const TAB_TreasureLevel*> treasureLevels(int64_t stage) {
    return g_tabSrc<TAB_TreasureLevel>([stage](const TAB_TreasureLevel& row) { return row.Stage == stage; });
}

std::vector<List::Pair> washLockCost(int64_t locks) {
    const List costs = g_tab<TAB_TreasureRule>(1)->u_WashCost;
    if (locks <= 0 || !costs.size()) return {};
    const List cost = costs[std::min(size_t(locks), costs.size()) - 1];
    return {{cost[1], cost[2]}};
}

std::vector<List::Pair> exchangeCost(const TAB_Treasure& from, const TAB_Treasure& to) {
    std::vector<List::Pair> cost = to.u_Exchange.pairs();
    if (cost.empty()) return cost;
    cost.resize(1);
    if (to.ExchangeBase > from.ExchangeBase)
        cost.push_back({g_tab<TAB_TreasureRule>(1)->ExchangeItem, to.ExchangeBase - from.ExchangeBase});
    return cost;
}

bool canBecome(const TAB_Treasure& from, const TAB_Treasure& to) {
    return to.Grade >= g_tab<TAB_TreasureRule>(1)->ExchangeGrade && to.Star == from.Star && to.id != from.id;
}
