#include "cache/DispatchCache.h"

#include <algorithm>

#include "cache/ActivityCache.h"
#include "cache/roster.h"
#include "frame/durations.h"
#include "frame/numbers.h"
#include "frame/time.h"

using namespace adventure;

Module<DispatchState> DispatchCache;

DispatchState::DispatchState() {
    on([this](const MSG_ADVENTURE_LIST_RESP& answer) {
        AdventureList = answer.adventure;
        refreshcount = answer.refreshcount;
    });
    on([this](const MSG_ADVENTURE_RENOVAT_RESP& answer) {
        AdventureList = answer.adventure;
        refreshcount = answer.refreshcount;
    });
    on([this](const MSG_ADVENTURE_AWARD_RESP& answer) {
        const auto claimed = [&](const Adventure& one) {
            return std::count(answer.id.begin(), answer.id.end(), one.id);
        };
        AdventureList.erase(std::remove_if(AdventureList.begin(), AdventureList.end(), claimed), AdventureList.end());
    });
    on([this](const MSG_ADVENTURE_SPEEDUP_RESP& answer) {
        for (Adventure& one : AdventureList)
            if (one.id == answer.id) {
                one.complete = 1;
                one.heroid.clear();
            }
    });
    on([this](const MSG_ADVENTURE_START_RESP& answer) {
        for (Adventure& one : AdventureList)
            if (one.id == answer.id) one.starttime = answer.starttime;
    });
}

const Adventure* DispatchState::mission(int64_t id) const {
    for (const Adventure& one : AdventureList)
        if (one.id == id) return &one;
    return nullptr;
}

bool DispatchState::isDispatched(int64_t heroid) const {
    return std::any_of(AdventureList.begin(), AdventureList.end(), [heroid](const Adventure& one) {
        return std::count(one.heroid.begin(), one.heroid.end(), heroid) > 0;
    });
}

void DispatchState::noteDispatched(int64_t id, const std::vector<int64_t>& heroes) {
    for (Adventure& one : AdventureList)
        if (one.id == id) one.heroid = heroes;
}

List::Pair dispatchCost(const TAB_AdventureMission& row) { return dispatchCost(row, ActivityCache->parameters1013()); }

List::Pair dispatchCost(const TAB_AdventureMission& row, const std::vector<int64_t>& off) {
    const int64_t percent = 100 - (off.empty() ? 0 : within(off[0], 0, 100));
    return {row.u_NeedAdventure[0], (int64_t(row.u_NeedAdventure[1]) * percent + 99) / 100};
}

int64_t missionEnd(const Adventure& mission) {
    return mission.starttime + g_tab<TAB_AdventureMission>(mission.configid)->LastTime * HOUR;
}

bool isComplete(const Adventure& mission) {
    return mission.complete == 1 || (mission.starttime && missionEnd(mission) <= g_server_time);
}

List::Pair speedUpPrice(const TAB_AdventureMission& row, int64_t secondsLeft) {
    const int64_t last = int64_t(row.u_SpeedUp.size()) - 1;
    const List entry = row.u_SpeedUp[size_t(last - within(secondsLeft / HOUR, 0, last))];
    return {entry[1], entry[2]};
}

bool DispatchState::reddotRisks() const { return std::any_of(AdventureList.begin(), AdventureList.end(), isComplete); }
bool DispatchState::reddotRisksStage(int64_t id) const { return isComplete(orEmpty(mission(id))); }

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
