#pragma once
#include <compare>
#include <memory>

#include "proto/battle.h"

// A whole battle as the server has calculated it. All screens that show it share one object: the battle itself,
// background battles, the statistics and the result.
struct BattleTable : battle::BattleData {
    int64_t fighttype = 0;  // the fight type of its ground; 0 if the ground has no row
};

std::shared_ptr<BattleTable> getBattleData(const battle::BattleData& record);  // also logs ids without a row
// The same for a record that the client made itself.
std::shared_ptr<BattleTable> tableOf(const battle::BattleData& record);

// A position in a battle. All three numbers start at 1. The action is counted within its volley.
struct BattlePosition {
    int64_t round = 1, volley = 1, action = 1;
    auto operator<=>(const BattlePosition&) const = default;
};

constexpr int PLACES = 18;  // 1 to 9 the attacking side, 10 to 18 the other
inline bool isPlace(int64_t place) { return place >= 1 && place <= PLACES; }
inline int sideOf(int64_t place) { return place > 9 ? -1 : 1; }  // 1 the left side, -1 the right one

enum : int64_t { heroType = 1, artifactType, supporterType, monsterType, reinforcementType };  // wtype
enum : int64_t { skillAction = 1, buffAction, entranceAction, syncAction };                    // atype
enum : int64_t { Missed = 1, Critical, Absorbed, Immune };                                     // flags of a target

// Null if the round doesn't exist. The battle is over then.
const battle::Round* roundOf(const battle::BattleData&, int64_t round);
const battle::WarriorInfo* warriorOf(const battle::Round&, int64_t id);
inline bool isKnown(const battle::Action& action) { return action.atype >= skillAction && action.atype <= syncAction; }
// The actions of one volley in the order of the record. Kinds that nobody knows are left out.
std::vector<const battle::Action*> volleyOf(const battle::Round&, int64_t volley);
