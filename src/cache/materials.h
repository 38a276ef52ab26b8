#pragma once
#include "cache/owned.h"
#include "tables/table.h"

struct TAB_Item;

// Heroes as the price of a step: an entry {race, star, count, quality} of a row's u_Consume1.
struct Material {
    enum : int64_t { Any = -1, Copy = 0, LastCamp = 5 };  // of `race`; above: the hero of that number
    int64_t race = Any, star = 0, count = 0, quality = 0;

    bool ofCamp() const { return race > Copy && race <= LastCamp; }
    // The one hero that is asked for, 0 where several will do. `raised` is the config id of the hero that grows.
    int64_t kind(int64_t raised) const { return race == Copy ? raised : race > LastCamp ? race : 0; }
    bool fits(const hero::Hero&, int64_t raised) const;
    bool fitsCheaply(const hero::Hero&, int64_t raised) const;  // and is no core hero where another one would do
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

bool isReserved(const hero::Hero&);  // locked, or held by an exchange: never to be consumed
bool isPicked(const Picks&, const Picked&);
bool isPicked(const SlotPicks&, const Picked&);
// Fills a slot with those of `heroes` that can be spared without a question: free, unlocked and in no slot yet. Heroes
// of a camp are only taken at three stars, and none where any hero would do.
void autoFill(SlotPicks&, size_t slot, const Material&, const hero::Hero& raised, const std::vector<HeroPtr>& heroes);
void dropLost(SlotPicks&, size_t from = 0);  // what the player no longer has, or has locked since
std::vector<hero::Cost> costOf(const SlotPicks&, size_t from = 0);  // for a request; empty slots are left out
