#include "app/profile/appearances.h"

#include <algorithm>

#include "cache/ItemCache.h"
#include "cache/SkinCache.h"
#include "tables/player.h"

std::vector<Appearance> appearancesOf(HeadState::Kind kind) {
    std::vector<std::pair<int64_t, Appearance>> keyed;
    const auto add = [&](int64_t id, int64_t sort, int64_t ownedSort, bool listed = true, int64_t unlockItem = 0) {
        Appearance one{id};
        one.inUse = HeadState::isUse(kind, id);
        one.owned = one.inUse || HeadCache->isHave(kind, id);
        one.unlockable = !one.owned && unlockItem && ItemCache->getItemInfoByConfigid(unlockItem);
        if (listed || one.owned || one.unlockable)
            keyed.push_back({one.inUse        ? -1
                             : one.unlockable ? sort
                             : one.owned      ? 1000 + ownedSort
                                              : 10000 + sort,
                             one});
    };
    int64_t place = 0;
    if (kind == HeadState::Head)
        for (const TAB_RoleHead& row : g_tabSrc<TAB_RoleHead>()) add(row.id, row.Sort, row.Sort);
    if (kind == HeadState::Frame)
        for (const TAB_RoleHeadFrame& row : g_tabSrc<TAB_RoleHeadFrame>())
            add(row.id, row.Sort, ++place + row.Sort, row.UseShow == 1, row.u_Rule[1]);
    if (kind == HeadState::Body)
        for (const TAB_RoleModel& row : g_tabSrc<TAB_RoleModel>()) add(row.id, row.Sort, ++place + row.Sort);
    if (kind == HeadState::Title)
        for (const TAB_RoleTitle& row : g_tabSrc<TAB_RoleTitle>()) add(row.id, row.id, row.id);
    std::stable_sort(keyed.begin(), keyed.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    std::vector<Appearance> all;
    for (const auto& [key, one] : keyed) all.push_back(one);
    return all;
}

std::vector<List::Pair> figureBonus(int64_t id) {
    constexpr int64_t BY_SKIN = 4;
    const auto row = g_tab<TAB_RoleModel>(id);
    const List rule = row->u_Rule;
    if (int64_t(rule[0]) != BY_SKIN) return row->u_AddAttribute.pairs();
    int64_t skin = rule[2];
    for (size_t i = 1; i < rule.size(); i++)
        if (SkinCache->getSkinByConfigid(rule[i])) skin = rule[i];
    return g_tab<TAB_Skin>(skin)->u_Attribute.pairs();
}
