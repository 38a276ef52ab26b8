// Whether a hero can gain a star with what the player holds.
#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "tables/common.h"
#include "tables/local_data.h"

// High stars also ask how many heroes of high stars the player owns.
static bool enoughStars(const std::vector<int64_t>& starNum, int64_t star, const TAB_ElevateStar& step) {
    if (star < 10) return true;
    if (star >= 13) return false;
    for (const List::Pair& need : step.u_NeedStar.pairs()) {
        int64_t owned = 0;
        for (size_t s = size_t(std::clamp<int64_t>(need.id, 1, 16)); s < starNum.size(); s++) owned += starNum[s];
        if (owned < need.count) return false;
    }
    return true;
}

// Takes the material of one hero cost, {kind, star, count, …}, the way the player's automatic choice does.
bool HeroState::fill(const hero::Hero& raised, const TAB_ElevateStar& step, int64_t slot, Material& used) const {
    enum { Any = -1, Copy = 0, LastCamp = 5 };  // above: the hero of that number
    const List cost = step.u_Consume1[size_t(slot) - 1];
    if (cost.size() < 3) return true;
    const int64_t kind = cost[0], star = cost[1];
    const bool general = kind == Any || (kind > Copy && kind <= LastCamp);
    int64_t needed = cost[2];
    for (const HeroPtr& hero : heroInfo) {
        if (needed <= 0) return true;
        if (hero->star != star || hero->lock != 0 || hero->id == raised.id || used.heroes.count(hero->id)) continue;
        if (general) {
            const auto row = g_tab<TAB_Hero>(hero->configid);
            if (row->IsCoreHero != 0 || (kind != Any && row->HeroRace != kind)) continue;
        } else if (hero->configid != (kind == Copy ? raised.configid : kind)) {
            continue;
        }
        if (isPlaced(hero->id)) continue;
        used.heroes.insert(hero->id);
        needed--;
    }
    if (general)
        for (const ItemPtr& item : ItemCache->free().substitutes) {
            const auto row = g_tab<TAB_Item>(item->configid);
            if (row->Star != star || (kind != Any && row->HeroRace != kind)) continue;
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

static bool isReady(const hero::Hero& hero, const TAB_ElevateStar& step, const std::vector<int64_t>& starNum) {
    const auto row = g_tab<TAB_Hero>(hero.configid);
    const int64_t cap = getHeroBaseInfo(hero.configid, hero.star)->Level,
                  breakCap = getHeroBreakInfo(row->BreakID, hero.breaklv)->MaxLevel;
    const bool level = hero.lv >= cap
                           ? hero.lv == std::min(cap, breakCap) && hero.star < topStar(row->StarID)->StarLevel
                           : bool(getHeroBaseInfo(hero.configid, hero.star + 1));
    return level && enoughStars(starNum, hero.star, step) && ItemCache->checkItemEnough(step.u_Consume2);
}

bool HeroState::canRaiseStar(int64_t id) const {
    const HeroPtr hero = getHeroInfo(id);
    const auto step = hero ? stepOf(*hero) : g_tab<TAB_ElevateStar>(-1);
    if (!step || !isReady(*hero, *step, starNum)) return false;
    Material used;
    for (int64_t slot = 1; slot <= int64_t(step->u_Consume1.size()); slot++)
        if (!fill(*hero, *step, slot, used)) return false;
    return true;
}
bool HeroState::canFillSlot(int64_t id, int64_t slot, Material& used) const {
    const HeroPtr hero = getHeroInfo(id);
    const auto step = hero ? stepOf(*hero) : g_tab<TAB_ElevateStar>(-1);
    return step && slot >= 1 && isReady(*hero, *step, starNum) && fill(*hero, *step, slot, used);
}
