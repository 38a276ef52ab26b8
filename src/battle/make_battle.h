#pragma once
#include "proto/battle.h"

// Fights a battle by simple rules and writes down what happened, as the game server does: for the practice server, for
// tests and for tools. The record is consistent in itself, and the same seed gives the same battle.
enum BattleFeature : uint32_t {
    ArtifactsFight = 1,
    SupportersFight = 2,
    ReinforcementsEnter = 4,
    AttachedActions = 8,  // further effects that land with a skill, and syncs behind it
    StarsOfAid = 16,
    Recoil = 32,  // the strongest skills hurt who uses them, even to death
    AllFeatures = 63,
    EmptyVolley = 64,  // the second round begins with its second volley: some players end there
};
struct BattleOptions {
    int64_t ground = 1001, rounds = 12;
    uint32_t features = 0;
    battle::EntiyInfo atk, def{};  // made up where nobody stands in them
    struct Strength {
        int64_t attack = 0, defence = 0, speed = 0;
    };
    // Of the warriors of atk, then of def; without them it follows from their health.
    std::vector<Strength> strengths{};
    // Percent by which `def` strikes harder each round, and the round after which its blows kill; 0: none.
    int64_t growth = 0, deadlyAfter = 0;
};
battle::BattleData makeBattle(uint64_t seed, const BattleOptions& = {});

// A fighter with the values of its row: a hero, or with `monster` one of the monsters.
battle::WarriorInfo makeWarrior(int64_t configid, int64_t star, int64_t level, int64_t place, bool monster = false);
