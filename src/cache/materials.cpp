#include "cache/materials.h"

#include <algorithm>

#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "tables/common.h"
#include "tables/hero.h"

bool Material::fits(const hero::Hero& hero, int64_t raised) const {
    return hero.star == star && (race == Any || (ofCamp() ? campOf(hero) == race : hero.configid == kind(raised)));
}

bool Material::fitsCheaply(const hero::Hero& hero, int64_t raised) const {
    return fits(hero, raised) && (kind(raised) || g_tab<TAB_Hero>(hero.configid)->IsCoreHero == 0);
}

bool Material::fits(const TAB_Item& item, int64_t raised) const {
    return item.ItemType == IT_STAND_IN && item.Star == star &&
           (race == Any || (ofCamp() ? item.HeroRace == race : item.id == kind(raised)));
}

std::vector<Material> materialsOf(const List& u_Consume1) {
    std::vector<Material> all;
    for (const List entry : u_Consume1)
        if (entry.size() >= 3) all.push_back({entry[0], entry[1], entry[2], entry[3]});
    return all;
}

// The hero's `lock` may be older than the exchange.
bool isReserved(const hero::Hero& hero) { return hero.lock != 0 || hero.id == g_player.ready_prophet_heroid; }

bool isPicked(const Picks& picks, const Picked& one) {
    return std::find(picks.begin(), picks.end(), one) != picks.end();
}

bool isPicked(const SlotPicks& slots, const Picked& one) {
    return std::any_of(slots.begin(), slots.end(), [&](const Picks& picks) { return isPicked(picks, one); });
}

void autoFill(SlotPicks& slots, size_t slot, const Material& need, const hero::Hero& raised,
              const std::vector<HeroPtr>& heroes) {
    if (need.race == Material::Any || (need.ofCamp() && need.star != 3)) return;
    for (const HeroPtr& hero : heroes)
        if (int64_t(slots[slot].size()) < need.count && !isReserved(*hero) && hero->id != raised.id &&
            need.fits(*hero, raised.configid) && !isPicked(slots, {hero->id}) && !HeroCache->isPlaced(hero->id))
            slots[slot].push_back({hero->id});
}

void dropLost(SlotPicks& slots, size_t from) {
    const auto lost = [](const Picked& one) {
        if (const HeroPtr hero = one.isHero() ? HeroCache->getHeroInfo(one.id) : nullptr) return isReserved(*hero);
        const ItemPtr stack = one.isHero() ? nullptr : ItemCache->getItemInfo(one.id);
        return !stack || stack->count < one.unit;
    };
    for (size_t i = from; i < slots.size(); i++)
        slots[i].erase(std::remove_if(slots[i].begin(), slots[i].end(), lost), slots[i].end());
}

std::vector<hero::Cost> costOf(const SlotPicks& slots, size_t from) {
    std::vector<hero::Cost> cost;
    for (size_t i = from; i < slots.size(); i++) {
        if (slots[i].empty()) continue;
        cost.emplace_back();
        for (const Picked& one : slots[i]) cost.back().costdata.push_back({.ctype = one.isHero(), .id = one.id});
    }
    return cost;
}
