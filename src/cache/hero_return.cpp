#include "cache/hero_return.h"

#include <algorithm>

template <class Table>
static RowOf<Table> firstRow(const hero::Hero& hero, int64_t Table::*star, int64_t Table::*camp) {
    for (const Table& row : g_tabSrc<Table>())
        if (row.*star == hero.star && row.*camp == g_tab<TAB_Hero>(hero.configid)->HeroRace) return RowOf<Table>(&row);
    return g_tab<Table>(-1);
}

RowOf<TAB_Return> returnRow(const hero::Hero& hero) {
    return firstRow(hero, &TAB_Return::HeroStar, &TAB_Return::RaceId);
}

RowOf<TAB_Exchange> conversionRow(const hero::Hero& hero) {
    return firstRow(hero, &TAB_Exchange::Star, &TAB_Exchange::HeroRace);
}

bool canGo(WayBack way, const hero::Hero& hero) {
    return way == WayBack::Return ? hero.star >= 7 && hero.star <= 9 : hero.star >= 10 && hero.star <= 13;
}

bool convertsTo(const hero::Hero& target, const hero::Hero& material) {
    const auto kind = g_tab<TAB_Hero>(material.configid);
    if (material.star != MATERIAL_STAR || material.configid == target.configid || kind->Maxlv <= FALLBACK_LEVEL)
        return false;
    const List camps = conversionRow(target)->u_TargetRace;
    return std::any_of(camps.begin(), camps.end(), [&](int64_t camp) { return camp == kind->HeroRace; });
}

Rule* freeRunRule(std::vector<Rule>& rules, WayBack way) {
    constexpr size_t WAY = 2;  // this condition is 2 for fallbacks
    Rule* last = nullptr;
    for (Rule& rule : rules)
        if (rule.ruletype == FREE_RUNS_9017 &&
            way == (conditionOf(rule, WAY) == 2 ? WayBack::Fallback : WayBack::Return))
            last = &rule;
    return last;
}

int64_t freeRunsLeft(const Rule* rule) { return rule ? std::max<int64_t>(conditionOf(*rule) - rule->progress, 0) : 0; }
