#include "practice/rules/contest_war.h"

#include <cmath>

#include "cache/ContestCache.h"
#include "practice/fight.h"
#include "practice/rules.h"
#include "tables/global_value.h"
#include "tables/ladder.h"

namespace practice {

static constexpr int64_t GROUND = 11000;

int64_t stageStart(int64_t monday, int64_t stage) {
    return timeInWeek(monday, contestStart(g_tab<TAB_UnrealDistance>(stage)->StartTime));
}

static int64_t sectionLength(int64_t section) { return globalValue(CONTEST_SECTION_SECONDS, section - 1); }

double Duel::attackersChance() const {
    const auto strength = [](const Squad& squad) { return std::pow(double(squad.power) + 1, 2); };
    return strength(atk) / (strength(atk) + strength(def));
}

int64_t Duel::battle() const { return decidedMatch(GROUND, atk.id, def.id, attackerWon, CONTEST_LINEUP); }

RoadWar::RoadWar(int64_t week, int64_t serverid, const Squad* role)
    : rivalServer((serverid + week / WEEK % (SERVERS - 1)) % SERVERS + 1), _monday(week) {
    std::mt19937_64 luck{uint64_t(_monday + serverid)};
    muster(serverid, true, luck);
    muster(rivalServer, false, luck);
    if (role) _squads.push_back(*role);
    std::stable_sort(_squads.begin(), _squads.end(), [](auto& a, auto& b) { return a.joined < b.joined; });

    for (std::vector<Squad> standing = _squads;; rounds++) {
        const size_t before = duels.size();
        for (int64_t road = 1; road <= CONTEST_ROADS; road++) fightRoad(standing, road, luck);
        if (duels.size() == before) break;
    }
}

// A third of the teams is on a road from the start. The others join before the march begins.
void RoadWar::muster(int64_t serverid, bool home, std::mt19937_64& luck) {
    constexpr size_t TEAMS = 60;
    const int64_t from = stageStart(_monday, compet::cs_ready);
    const auto span = uint64_t(std::max<int64_t>(stageStart(_monday, compet::cs_running) - from, 1));
    const std::vector<Person>& all = people(serverid);
    for (size_t team = 0; team < TEAMS && 2 * team + 1 < all.size(); team++) {
        const Person& who = all[2 * team + luck() % 2];
        const int64_t delay = luck() % 3 ? int64_t(luck() % span) : 0;
        _squads.push_back({who.id, who.power, home, int64_t(team) % CONTEST_ROADS + 1, from + delay});
    }
}

void RoadWar::fightRoad(std::vector<Squad>& all, int64_t road, std::mt19937_64& luck) {
    constexpr size_t AT_ONCE = 2;
    std::vector<Squad*> home, away;
    for (Squad& squad : all)
        if (squad.road == road && squad.stamina) (squad.home ? home : away).push_back(&squad);
    for (size_t pair = 0; pair < std::min({AT_ONCE, home.size(), away.size()}); pair++) {
        Squad &atk = *home[pair], &def = *away[pair];
        const bool won = double(luck() % 1000) < 1000 * Duel{.atk = atk, .def = def}.attackersChance();
        Squad &winner = won ? atk : def, &loser = won ? def : atk;
        winner.kills++;
        winner.stamina--;
        loser.stamina = 0;
        duels.push_back({int64_t(duels.size()) + 1, rounds, atk, def, won});
    }
}

int64_t RoadWar::roundStart(size_t round) const {
    const int64_t length = sectionLength(1) + sectionLength(2) + sectionLength(3);
    return stageStart(_monday, compet::cs_battle) + int64_t(round) * length;
}

Moment RoadWar::at(int64_t time) const {
    int64_t since = roundStart(0);
    if (time < since) return {};
    for (size_t round = 0; round < rounds; round++)
        for (int64_t section = compet::bs_guess; section <= compet::bs_award; since += sectionLength(section++))
            if (time < since + sectionLength(section)) return {round, section, since};
    return {rounds, 0, since};
}

std::vector<Squad> RoadWar::after(size_t roundsFought) const {
    std::vector<Squad> all = _squads;
    for (const Duel& duel : duels) {
        if (duel.round >= roundsFought) break;
        for (Squad& squad : all) {
            if (squad.id == duel.atk.id) squad = duel.atk;
            if (squad.id == duel.def.id) squad = duel.def;
        }
    }
    return all;
}

const Duel& RoadWar::featured(size_t round) const {
    const Duel* closest = nullptr;
    const auto lean = [](const Duel& duel) { return std::abs(duel.attackersChance() - .5); };
    for (const Duel& duel : duels)
        if (duel.round == round && (!closest || lean(duel) < lean(*closest))) closest = &duel;
    require(closest, ERR_NO_BATTLE);
    return *closest;
}
}  // namespace practice
