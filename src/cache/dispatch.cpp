#include "cache/dispatch.h"

#include <algorithm>

#include "cache/roster.h"

size_t dispatchSlots(const TAB_AdventureMission& row) { return std::min<size_t>(row.u_NeedRace.size() + 1, 4); }

bool hasStar(const std::vector<HeroPtr>& party, int64_t star) {
    return std::any_of(party.begin(), party.end(), [star](const HeroPtr& hero) { return hero->star >= star; });
}
bool hasCamp(const std::vector<HeroPtr>& party, int64_t camp) {
    return std::any_of(party.begin(), party.end(), [camp](const HeroPtr& hero) { return campOf(*hero) == camp; });
}
bool meetsStar(const TAB_AdventureMission& row, const std::vector<HeroPtr>& party) {
    return std::any_of(row.u_NeedStar.begin(), row.u_NeedStar.end(),
                       [&](int64_t star) { return hasStar(party, star); });
}
int64_t missingCamp(const TAB_AdventureMission& row, const std::vector<HeroPtr>& party) {
    for (const int64_t camp : row.u_NeedRace)
        if (!hasCamp(party, camp)) return camp;
    return 0;
}

std::vector<HeroPtr> weakestParty(const TAB_AdventureMission& row, std::vector<HeroPtr> free) {
    sortHeroes(free, [](const hero::Hero& hero) { return HeroOrder{hero.star, hero.fight}; });
    const auto ofCamps = [&](const HeroPtr& hero) {
        return std::any_of(row.u_NeedRace.begin(), row.u_NeedRace.end(),
                           [&](int64_t camp) { return camp == campOf(*hero); });
    };
    const auto starred = [&](const HeroPtr& hero) { return hero->star >= int64_t(row.u_NeedStar[0]); };
    auto leader =
        std::find_if(free.begin(), free.end(), [&](const HeroPtr& hero) { return starred(hero) && ofCamps(hero); });
    if (leader == free.end()) leader = std::find_if(free.begin(), free.end(), starred);

    std::vector<HeroPtr> party;
    if (leader != free.end()) party.push_back(*leader);
    for (const HeroPtr& hero : free)
        if (party.size() < dispatchSlots(row) && ofCamps(hero) && !hasCamp(party, campOf(*hero))) party.push_back(hero);
    return party;
}
