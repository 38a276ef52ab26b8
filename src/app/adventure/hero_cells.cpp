#include "app/adventure/hero_cells.h"

#include "cache/HeroCache.h"
#include "cache/PlanewarCache.h"
#include "frame/frame.h"
#include "kit/popups.h"

void openHeroDetails(const HeroPtr& hero) { openHeroSheet(hero); }

void lookAtHero(const HeroPtr& hero) {
    if (!g_is_ios_check) openHeroDetails(hero);
}

static int64_t fullHealthOf(const hero::Hero& hero) { return HeroState::getHeroAttValue(hero, invasion::FULL_HEALTH); }
int64_t healthOf(const hero::Hero& hero) { return HeroState::getHeroAttValue(hero, invasion::HEALTH); }
bool isWounded(const hero::Hero& hero) { return healthOf(hero) < fullHealthOf(hero); }

void drawWounded(Node& cell, const hero::Hero& hero, int64_t health, int64_t full, IconOf how) {
    Node& slot = cell["Panel_myhero_item"];
    showIcon(slot, heroIcon(hero, how));
    setMark(slot, Mark::Help, hero.lease);
    setMark(slot, Mark::Dead, health <= 0);
    cell["LoadingBar_blood"].setPercent(percentOf(health, full));
}

void drawInvader(Node& cell, const hero::Hero& hero, IconOf how) {
    drawWounded(cell, hero, healthOf(hero), fullHealthOf(hero), how);
}

void drawInvaders(Node& list, std::vector<HeroPtr> heroes, void (*tap)(const HeroPtr&)) {
    list.fill(std::move(heroes), [tap](Node& cell, const HeroPtr& hero) {
        drawInvader(cell, *hero);
        if (tap) cell.onTap([tap, hero] { tap(hero); });
    });
}

std::vector<HeroPtr> invadersByStar() {
    std::vector<HeroPtr> heroes = PlanewarCache->heroData;
    std::stable_sort(heroes.begin(), heroes.end(), g_sort_table_max(&hero::Hero::star, &hero::Hero::fight));
    return heroes;
}
