#include "cache/roster.h"

#include <algorithm>

#include "cache/HeroCache.h"
#include "cache/player.h"
#include "tables/hero.h"

int64_t campOf(const hero::Hero& hero) { return g_tab<TAB_Hero>(hero.configid)->HeroRace; }

bool inMainLineup(int64_t heroid, bool orReinforcement) {
    const lineup::Lineup& main = g_player.lineups[MAIN_LINEUP];
    return holds(main, heroid) && (orReinforcement || main.relieferid != heroid);
}

std::vector<HeroPtr> heroesOf(int64_t camp, const std::function<bool(const hero::Hero&)>& keep) {
    std::vector<HeroPtr> heroes;
    for (const HeroPtr& hero : HeroCache->heroInfo)
        if ((camp == ALL_CAMPS || campOf(*hero) == camp) && (!keep || keep(*hero))) heroes.push_back(hero);
    return heroes;
}

HeroPtr copyOf(const hero::Hero& hero) { return std::make_shared<hero::Hero>(hero); }

void sortHeroes(std::vector<HeroPtr>& heroes, const std::function<HeroOrder(const hero::Hero&)>& keys) {
    std::vector<std::pair<HeroOrder, HeroPtr>> keyed;
    keyed.reserve(heroes.size());
    for (HeroPtr& hero : heroes) keyed.emplace_back(keys(*hero), hero);
    std::sort(keyed.begin(), keyed.end(), [](const auto& one, const auto& other) {
        return one.first != other.first ? one.first < other.first : one.second->id < other.second->id;
    });
    for (size_t i = 0; i < heroes.size(); i++) heroes[i] = std::move(keyed[i].second);
}
