#pragma once
#include "practice/people.h"
#include "proto/battle.h"
#include "tables/lineup.h"

namespace practice {

// Health that is carried over from fight to fight, by the hero's id or the monster's slot. 0 is dead.
using Health = std::map<int64_t, int64_t>;

struct Combatant {
    battle::WarriorInfo warrior;  // `position`: the slot on its own side, 1 to 9; 0: not on the field
    int64_t key = 0;              // the key in Health; 0 for artifact and supporter
    int64_t attack = 0, defence = 0, speed = 0;
    void strengthen(int64_t attribute, int64_t share);  // only LIFE_BONUS to SPEED_BONUS
};

struct Side {
    int64_t id = 0;
    std::string name;
    int64_t formationid = 1;
    bool isPlayer = false;
    int64_t growth = 0;       // its attack rises by this percentage each round
    int64_t deadlyAfter = 0;  // after this round each blow kills; 0: never
    std::vector<Combatant> fighters;

    Health health() const;
    Health shares() const;           // health in ten-thousandths of the full health
    Side& startWith(const Health&);  // missing heroes start with full health; dead ones don't take part
    Side& startWithShares(const Health&);
    Side& scale(int64_t percent);     // life, attack, defence and power: a difficulty or a blessing
    Side& handicap(int64_t percent);  // like `scale`, but leaves the shown power unchanged
    int64_t power() const;
};

// The role's saved line-up of this type, or else the main one. OnSide adds what other features give it.
Side ownSide(Session&, int64_t lineuptype = MAIN_LINEUP);
Side playerSide(Session&, int64_t playerid, int64_t lineuptype = MAIN_LINEUP);  // refuses an unknown player
Side teamSide(Session&, const Person&, const Team&);                            // for any heroes, such as lent ones
Side monsterSide(const std::vector<List::Pair>& monstersAndSlots, int64_t formationid = 1, std::string_view name = "");
using OnSide = Hook<Role&, const lineup::Lineup&, Side&>;  // adds for example the artifact's level and skin

struct Fight {
    int64_t id = 0;  // the `battleid` for the replay
    battle::BattleData data;
    bool won = false;
    int64_t rounds = 0, damage = 0;  // `damage`: the health that the foe has lost
    Side own, foe;                   // both sides after the fight
};

// Fights as many rounds as the ground allows. Refuses if one side is empty. The newest battles are stored for replays.
Fight fight(Session&, int64_t ground, Side own, Side foe);
using OnFought = Hook<Session&, const Fight&>;  // runs after each fight of the session's role

struct Series {
    std::vector<Fight> fights;
    int64_t played = 0, wins = 0;  // pairs of teams, also those with a missing team
    bool won = false;              // more than half, or half and more health left
};

// The first teams fight each other, then the second ones, and so on until the series is decided. A missing or empty
// team loses without a fight.
Series series(Session&, int64_t ground, const std::vector<Side>& own, const std::vector<Side>& foes);

// The `battleid` of a match between two computer players. It is computed when somebody watches it, always the same way.
int64_t exhibition(int64_t ground, int64_t attacker, int64_t defender);
// The `battleid` of a match whose winner is already decided. The replay is computed so that this player wins. One side
// may be the session's role, with its line-up of this type.
int64_t decidedMatch(int64_t ground, int64_t attacker, int64_t defender, bool attackerWins,
                     int64_t lineuptype = MAIN_LINEUP);
Fight decidedFight(Session&, int64_t battleid);         // the fight of such a match
battle::BattleData replay(Session&, int64_t battleid);  // refuses one that is no longer kept
}  // namespace practice
