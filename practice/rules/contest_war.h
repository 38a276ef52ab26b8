#pragma once
#include "practice/rules/tournament.h"

// One week of the contest between the role's server and its rival. All of it is computed from the week and the role's
// entry, so that a client that logs in late sees the same as one that was there all the time.
namespace practice {

constexpr int64_t CONTEST_ROADS = 3;

struct Squad {
    static constexpr int64_t FULL_STAMINA = 10;

    int64_t id = 0, power = 0;
    bool home = false;  // a team of the role's server
    int64_t road = 0, joined = 0;
    int64_t stamina = FULL_STAMINA, kills = 0;  // a win costs 1 stamina, a defeat all
};

struct Duel {
    int64_t id = 0;    // from 1
    size_t round = 0;  // from 0
    Squad atk, def;    // both teams after the duel; the home team attacks
    bool attackerWon = false;

    double attackersChance() const;
    int64_t battle() const;
};

class RoadWar {
public:
    const int64_t rivalServer;
    std::vector<Duel> duels;
    size_t rounds = 0;

    // `monday`: the first second of the week. `role`: the role's team, or null if it doesn't take part.
    RoadWar(int64_t monday, int64_t serverid, const Squad* role);
    Moment at(int64_t time) const;
    int64_t roundStart(size_t round) const;
    std::vector<Squad> after(size_t roundsFought) const;  // all teams, in the order in which they joined
    const Duel& featured(size_t round) const;             // the duel for bets: the closest one

private:
    const int64_t _monday;
    std::vector<Squad> _squads;

    void muster(int64_t serverid, bool home, std::mt19937_64& luck);
    void fightRoad(std::vector<Squad>&, int64_t road, std::mt19937_64& luck);
};

int64_t stageStart(int64_t monday, int64_t stage);
}  // namespace practice
