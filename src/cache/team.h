#pragma once
#include "cache/player_card.h"
#include "proto/hero.h"
#include "proto/lineup.h"
#include "proto/totem.h"
#include "tables/lineup.h"

// A player with the heroes of one line-up, and what the heroes' detail screens need.
struct Team {
    PlayerCard who;
    lineup::Lineup lineup;           // empty if the message has no slots
    std::vector<hero::Hero> heroes;  // without `reliefer`
    hero::Hero reliefer;             // the reinforcement; configid 0: none
    std::vector<item::Item> items;   // worn by these heroes
    std::vector<totem::Totem> totems;
    int64_t artifact = 0, artifactSkin = 0;

    const hero::Hero* inSlot(int64_t slot) const;  // 1 to 9; null for an empty one
    std::vector<hero::Hero> strip() const;         // sorted by star, power and kind, highest first; `reliefer` last
};

Team readTeam(const AnyRecord&);  // from any record that holds a player's heroes
Team ownTeam(int64_t lineuptype = MAIN_LINEUP);
int64_t ownPower(int64_t lineuptype);  // with the reinforcement
