// Whether the player can pay for a hero's next star.
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/hero_growth.h"
#include "cache/materials.h"
#include "tables/common.h"
#include "tables/local_data.h"

// Chooses the material for one hero cost in the same way as the automatic choice on the screen.
bool HeroState::fill(const hero::Hero& raised, const TAB_ElevateStar& step, int64_t slot, Spent& used) const {
    const List cost = step.u_Consume1[size_t(slot) - 1];
    if (cost.size() < 3) return true;
    const Material need{cost[0], cost[1], cost[2]};
    int64_t needed = need.count;
    for (const HeroPtr& hero : heroInfo) {
        if (needed <= 0) return true;
        if (isReserved(*hero) || hero->id == raised.id || !need.fitsCheaply(*hero, raised.configid)) continue;
        if (used.heroes.count(hero->id) || isPlaced(hero->id)) continue;
        used.heroes.insert(hero->id);
        needed--;
    }
    for (const ItemPtr& item : ItemCache->free().substitutes) {
        if (!need.fits(*g_tab<TAB_Item>(item->configid), raised.configid)) continue;
        int64_t& taken = used.substitutes[item->id];
        const int64_t more = std::clamp<int64_t>(item->count - taken, 0, std::max<int64_t>(needed, 0));
        taken += more;
        needed -= more;
    }
    return needed <= 0;
}

static RowOf<TAB_ElevateStar> stepOf(const hero::Hero& hero) {
    return getElevateStarInfo(g_tab<TAB_Hero>(hero.configid)->StarID, hero.star);
}

static bool isReady(const hero::Hero& hero, const TAB_ElevateStar& step) {
    constexpr int64_t LAST_OFFERED = 12;
    const auto row = g_tab<TAB_Hero>(hero.configid);
    const int64_t cap = getHeroBaseInfo(hero.configid, hero.star)->Level,
                  breakCap = getHeroBreakInfo(row->BreakID, hero.breaklv)->MaxLevel;
    const bool level = hero.lv >= cap
                           ? hero.lv == std::min(cap, breakCap) && hero.star < topStar(row->StarID)->StarLevel
                           : bool(getHeroBaseInfo(hero.configid, hero.star + 1));
    return level && hero.star <= LAST_OFFERED && starGate(hero) == StarGate::Open &&
           ItemCache->checkItemEnough(step.u_Consume2);
}

bool HeroState::canRaiseStar(int64_t id) const {
    const HeroPtr hero = getHeroInfo(id);
    const auto step = hero ? stepOf(*hero) : g_tab<TAB_ElevateStar>(-1);
    if (!step || !isReady(*hero, *step)) return false;
    Spent used;
    for (int64_t slot = 1; slot <= int64_t(step->u_Consume1.size()); slot++)
        if (!fill(*hero, *step, slot, used)) return false;
    return true;
}

bool HeroState::canFillSlot(int64_t id, int64_t slot, Spent& used) const {
    const HeroPtr hero = getHeroInfo(id);
    const auto step = hero ? stepOf(*hero) : g_tab<TAB_ElevateStar>(-1);
    return step && slot >= 1 && isReady(*hero, *step) && fill(*hero, *step, slot, used);
}
