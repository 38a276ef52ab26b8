#pragma once
#include "cache/owned.h"
#include "tables/table.h"

struct TAB_Item;

// Heroes as the price of a step: an entry {race, star, count, quality} of a row's u_Consume1.
struct Material {
    enum : int64_t { Any = -1, Copy = 0, LastCamp = 5 };  // values of `race`; a higher one is a hero's config id
    int64_t race = Any, star = 0, count = 0, quality = 0;

    bool ofCamp() const { return race > Copy && race <= LastCamp; }
    // The required hero's config id, or 0 if several heroes fit. `raised` is the config id of the hero that grows.
    int64_t kind(int64_t raised) const { return race == Copy ? raised : race > LastCamp ? race : 0; }
    bool fits(const hero::Hero&, int64_t raised) const;
    bool fitsCheaply(const hero::Hero&, int64_t raised) const;  // also no core hero, unless one is required
    bool fits(const TAB_Item& substitute, int64_t raised) const;
};

std::vector<Material> materialsOf(const List& u_Consume1);

// A hero, or one unit of a stack of substitutes, that has been chosen as material.
struct Picked {
    int64_t id = 0;    // of the hero, or of the stack in the bag
    int64_t unit = 0;  // of the stack, from 1; 0 for a hero

    bool isHero() const { return unit == 0; }
    bool operator==(const Picked& other) const { return id == other.id && unit == other.unit; }
};

using Picks = std::vector<Picked>;
using SlotPicks = std::vector<Picks>;  // one list for each material of a step

bool isReserved(const hero::Hero&);  // locked or in an exchange: must not be used as material
bool isPicked(const Picks&, const Picked&);
bool isPicked(const SlotPicks&, const Picked&);
// Fills a slot with heroes that the player won't miss: unlocked, in no slot yet, and not HeroState::isPlaced. If the
// slot takes any hero of a camp, it is only filled at three stars. If it takes any hero at all, it is never filled.
void autoFill(SlotPicks&, size_t slot, const Material&, const hero::Hero& raised, const std::vector<HeroPtr>& heroes);
void dropLost(SlotPicks&, size_t from = 0);                         // removes what the player has lost or locked since
std::vector<hero::Cost> costOf(const SlotPicks&, size_t from = 0);  // for a request; empty slots are left out
