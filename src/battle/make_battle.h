#pragma once
#include "proto/battle.h"

// Fights a battle by simple rules and writes down what happened, as the game server does: for the practice server, for
// tests and for tools. The record is consistent in itself, and the same seed gives the same battle.
enum BattleFeature : uint32_t {
    ArtifactsFight = 1,
    SupportersFight = 2,
    ReinforcementsEnter = 4,
    AttachedActions = 8,  // further effects that are applied together with a skill, and syncs after it
    StarsOfAid = 16,
    Recoil = 32,  // the strongest skills hurt who uses them, even to death
    AllFeatures = 63,
    EmptyVolley = 64,  // the second round has no first volley, where BattleRules::endsAtGap ends the battle
};

struct BattleOptions {
    int64_t ground = 1001, rounds = 12;
    uint32_t features = 0;
    battle::EntiyInfo atk, def{};  // a side without warriors gets random ones

    struct Strength {
        int64_t attack = 0, defence = 0, speed = 0;
    };

    // For the warriors of `atk` and then of `def`. Missing entries are derived from the warriors' health.
    std::vector<Strength> strengths{};
    // `growth`: by how many percent `def` gets stronger each round. `deadlyAfter`: the round after which its hits kill.
    // 0: off.
    int64_t growth = 0, deadlyAfter = 0;
};

battle::BattleData makeBattle(uint64_t seed, const BattleOptions& = {});

// A warrior with the values of its row: a hero, or a monster if `monster` is set.
battle::WarriorInfo makeWarrior(int64_t configid, int64_t star, int64_t level, int64_t place, bool monster = false);
