#include "tables/equip.h"

#include <algorithm>

#include "tables/common.h"

bool formsSuit(const TAB_Item& piece) { return piece.Quality >= 4 || (piece.Quality >= 3 && piece.Star >= 3); }

List suiteOf(const TAB_Item& piece) {
    for (const TAB_EquipSuitet& row : g_tabSrc<TAB_EquipSuitet>())
        if (row.Quality == piece.Quality && row.Star == piece.Star) return row.u_Suite;
    return {};
}

std::vector<SuitBonus> suitBonuses(const std::vector<int64_t>& worn) {
    std::vector<const TAB_Item*> pieces;  // the best first
    for (const int64_t id : worn)
        if (const TAB_Item& piece = *g_tab<TAB_Item>(id); formsSuit(piece)) pieces.push_back(&piece);
    std::sort(pieces.begin(), pieces.end(), [](const TAB_Item* a, const TAB_Item* b) {
        return std::pair(a->Quality, a->Star) > std::pair(b->Quality, b->Star);
    });
    std::vector<SuitBonus> bonuses;
    for (size_t i = 1; i < pieces.size(); i++) bonuses.push_back({pieces[i], suiteOf(*pieces[i])[i - 1]});
    return bonuses;
}
