#pragma once
#include "practice/people.h"
#include "proto/battle.h"
#include "tables/lineup.h"

namespace practice {

// Health that is carried from fight to fight: by the hero's id, for monsters by their slot. 0 has fallen.
using Health = std::map<int64_t, int64_t>;

struct Combatant {
    battle::WarriorInfo warrior;  // `position` is its slot, 1 to 9, whichever side it fights on; 0 beside the field
    int64_t key = 0;              // in Health; 0 for artifact and supporter
    int64_t attack = 0, defence = 0, speed = 0;
    void strengthen(int64_t attribute, int64_t share);  // LIFE_BONUS to SPEED_BONUS; others are not known here
};
struct Side {
    int64_t id = 0;
    std::string name;
    int64_t formationid = 1;
    bool isPlayer = false;
    int64_t growth = 0;       // percent of its attack that it gains each round
    int64_t deadlyAfter = 0;  // the round after which its blows kill; 0: none
    std::vector<Combatant> fighters;

    Health health() const;
    Health shares() const;           // the same in ten-thousandths of the full health
    Side& startWith(const Health&);  // who is not named stays whole; the fallen stay away
    Side& startWithShares(const Health&);
    Side& scale(int64_t percent);     // life, attack, defence and power: a difficulty or a blessing
    Side& handicap(int64_t percent);  // the same without a word of it in the power
    int64_t power() const;
    int64_t fallen() const;
};
// The whole saved line-up, or the main one where none of this type is saved. OnSide adds what features know of it.
Side ownSide(Session&, int64_t lineuptype = MAIN_LINEUP);
Side playerSide(Session&, int64_t playerid, int64_t lineuptype = MAIN_LINEUP,
                int64_t index = 0);                   // refuses an unknown player
Side teamSide(Session&, const Person&, const Team&);  // any heroes, such as lent ones
Side monsterSide(const std::vector<List::Pair>& monstersAndSlots, int64_t formationid = 1, std::string_view name = "");
using OnSide = Hook<Role&, const lineup::Lineup&, Side&>;  // such as the level and skin of the artifact

struct Fight {
    int64_t id = 0;  // the `battleid` of its replay
    battle::BattleData data;
    bool won = false;
    int64_t rounds = 0, damage = 0;  // health that the foe has lost
    Side own, foe;                   // as they leave the field
};
// Over as many rounds as the ground allows. Refuses when nobody stands on one of the sides. The newest battles are kept
// for their replays.
Fight fight(Session&, int64_t ground, Side own, Side foe);
using OnFought = Hook<Session&, const Fight&>;  // after each of them

struct Series {
    std::vector<Fight> fights;
    int64_t played = 0, wins = 0;  // pairs of teams, also those of which one did not come
    bool won = false;              // more than half, or half and more health left
};
// The first team against the first and so on, until it is decided; a missing or empty team loses without a fight.
Series series(Session&, int64_t ground, const std::vector<Side>& own, const std::vector<Side>& foes);

// The `battleid` of a match between two computer players. It is fought when it is looked at, the same each time.
int64_t exhibition(int64_t ground, int64_t attacker, int64_t defender);
// The `battleid` of a match whose winner is settled already: its replay is made to agree. One side may be the
// session's role, with its line-up of this type.
int64_t decidedMatch(int64_t ground, int64_t attacker, int64_t defender, bool attackerWins,
                     int64_t lineuptype = MAIN_LINEUP);
Fight decidedFight(Session&, int64_t battleid);         // of such a match
battle::BattleData replay(Session&, int64_t battleid);  // refuses one that is no longer kept
}  // namespace practice
