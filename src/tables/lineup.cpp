#include "tables/lineup.h"

#include <algorithm>

RowOf<TAB_Arrangment> arrangement(int64_t formationid) { return g_tab<TAB_Arrangment>(formationid ? formationid : 1); }

static bool has(const List& list, int64_t number) { return std::count(list.begin(), list.end(), number) > 0; }

Slots gotoBattlePoint(const std::vector<Placed>& heroes, const List& points) {
    Slots slots{};
    int64_t next = 1;
    for (const TAB_GotoBattle& turn : g_tabSrc<TAB_GotoBattle>())
        for (const Placed& hero : heroes) {
            if (hero.heroType != turn.HeroType) continue;
            while (next <= 9 && !has(points, next)) next++;
            if (next <= 9) slots[size_t(next++ - 1)] = hero.id;
        }
    return slots;
}

int64_t freeSlot(int64_t heroType, const List& points, const Slots& taken) {
    for (const TAB_GotoBattle& row : g_tabSrc<TAB_GotoBattle>())
        if (row.HeroType == heroType)
            for (int64_t slot : row.u_Arrange)
                if (slot >= 1 && slot <= 9 && has(points, slot) && !taken[size_t(slot - 1)]) return slot;
    return 0;
}

static std::vector<const TAB_ArrangmentAtt*> metHalos(const std::vector<int64_t>& camps) {
    return g_tabSrc<TAB_ArrangmentAtt>([&](const TAB_ArrangmentAtt& row) {
        const auto needed = row.u_RaceGroup.pairs();
        return std::all_of(needed.begin(), needed.end(), [&](const List::Pair& camp) {
            return std::count(camps.begin(), camps.end(), camp.id) >= camp.count;
        });
    });
}

std::map<int64_t, const TAB_ArrangmentAtt*> activeHalos(const std::vector<int64_t>& camps) {
    std::map<int64_t, const TAB_ArrangmentAtt*> active;
    for (const TAB_ArrangmentAtt* row : metHalos(camps)) {
        if (row->Priority == 2) active.clear();
        active[row->GroupId] = row;
    }
    return active;
}

std::vector<List::Pair> haloBonus(const std::vector<int64_t>& camps) {
    const auto active = activeHalos(camps);
    std::map<int64_t, int64_t> sums;  // each tier adds to the tiers below it
    for (const TAB_ArrangmentAtt* row : metHalos(camps))
        if (active.count(row->GroupId))
            for (auto [id, value] : row->u_AttAdd.pairs()) sums[id] += value;
    std::vector<List::Pair> bonus;
    for (auto [id, value] : sums) bonus.push_back({id, value});
    return bonus;
}

RowOf<TAB_Formation> haloBadge(const std::vector<int64_t>& camps) {
    const auto active = activeHalos(camps);
    for (const TAB_Formation& row : g_tabSrc<TAB_Formation>())
        if (row.u_Race.size() == active.size() &&
            std::all_of(active.begin(), active.end(), [&](auto& group) { return has(row.u_Race, group.first); }))
            return g_tab<TAB_Formation>(row.id);
    return active.empty() ? g_tab<TAB_Formation>(-1) : haloBadge({});  // there are more groups than any badge shows
}
