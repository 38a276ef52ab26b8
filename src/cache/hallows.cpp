#include "cache/hallows.h"

#include <cstdio>

#include "tables/attribute.h"
#include "tables/local_data.h"

void merge(Bonuses& all, const List& pairs, double share) {
    for (const List::Pair& pair : pairs.pairs()) {
        auto known = std::find_if(all.begin(), all.end(), [&](const Bonus& one) { return one.id == pair.id; });
        if (known == all.end()) known = all.insert(known, {pair.id});
        known->value += double(pair.count) * share;
    }
}

double bonusTo(const Bonuses& all, int64_t attribute) {
    for (const Bonus& one : all)
        if (one.id == attribute) return one.value;
    return 0;
}

std::string bonusText(const Bonus& bonus) {
    const bool percent = g_tab<TAB_Attribute>(bonus.id)->Percent == 2;
    char text[32];
    std::snprintf(text, sizeof text, "%.14g%s", percent ? bonus.value / 100 : bonus.value, percent ? "%" : "");
    return text;
}

bool unlocksHallow(const hero::Hero& hero, int64_t camp) {
    const List need = g_tab<TAB_HallowsRule>(camp)->u_NeedHero;  // {camp, star, count}
    return hero.star == need[1] && g_tab<TAB_Hero>(hero.configid)->HeroRace == need[0];
}

RowOf<TAB_HallowsLevel> levelRow(const Hallow& hallow) {
    static PairIndex<TAB_HallowsLevel> levels(&TAB_HallowsLevel::Race, &TAB_HallowsLevel::Lv);
    return levels(hallow.configid, hallow.lv);
}

RowOf<TAB_HallowsAdv> advanceRow(const Hallow& hallow) {
    for (const TAB_HallowsAdv& row : g_tabSrc<TAB_HallowsAdv>())
        if (row.Race == hallow.configid && row.Adv == hallow.advlv && row.Star == hallow.starlv)
            return RowOf<TAB_HallowsAdv>(&row);
    return g_tab<TAB_HallowsAdv>(-1);
}

Hallow advanced(Hallow hallow) {
    if (++hallow.starlv >= STEPS_A_LEVEL) {
        hallow.starlv = 0;
        hallow.advlv++;
    }
    return hallow;
}

static double expShare(const Hallow& hallow) {
    const int64_t full = levelRow(hallow)->MaxExp;
    return full > 0 ? double(hallow.exp) / double(full) : 0;
}

static std::vector<const TAB_HallowsAdv*> statesReached(const Hallow& hallow) {
    return g_tabSrc<TAB_HallowsAdv>([&](const TAB_HallowsAdv& row) {
        return row.Race == hallow.configid && std::pair(row.Adv, row.Star) <= std::pair(hallow.advlv, hallow.starlv);
    });
}

Bonuses levelBonuses(const Hallow& hallow) {
    Bonuses all;
    merge(all, levelRow(hallow)->u_Attribute);
    merge(all, levelRow(hallow)->u_ExpAtt, expShare(hallow));
    return all;
}

Bonuses advanceBonuses(const Hallow& hallow) {
    Bonuses all;
    for (const TAB_HallowsAdv* row : statesReached(hallow)) merge(all, row->u_Attribute);
    return all;
}

Bonuses hallowBonuses(const Hallow& hallow) {
    Bonuses all = advanceBonuses(hallow);
    merge(all, levelRow(hallow)->u_ExpAtt, expShare(hallow));
    merge(all, levelRow(hallow)->u_Attribute);
    return all;
}

std::vector<List::Pair> advanceSpent(const Hallow& hallow) {
    std::vector<List::Pair> spent;
    for (const TAB_HallowsAdv* row : statesReached(hallow))
        if (row->Adv != hallow.advlv || row->Star != hallow.starlv)
            for (const List::Pair& price : row->u_Cost.pairs()) spent.push_back(price);
    return spent;
}
