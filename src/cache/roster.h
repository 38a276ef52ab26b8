#pragma once
#include <array>
#include <functional>

#include "cache/owned.h"

// The player's heroes as screens list them. The lists are copies: the order of HeroCache stays as it is.
constexpr int64_t ALL_CAMPS = 6;  // the camps are 1 to 5

int64_t campOf(const hero::Hero&);
bool inMainLineup(int64_t heroid, bool orReinforcement = true);
std::vector<HeroPtr> heroesOf(int64_t camp = ALL_CAMPS, const std::function<bool(const hero::Hero&)>& keep = nullptr);
HeroPtr copyOf(const hero::Hero&);  // a snapshot, to compare with after an answer

// The entry of a hero's list for a slot that counts from 1; 0 where the list is shorter.
inline int64_t inSlot(const std::vector<int64_t>& slots, int64_t slot) {
    return slot >= 1 && size_t(slot) <= slots.size() ? slots[size_t(slot) - 1] : 0;
}

// Sorts by the keys in turn, smaller ones first. Equal heroes are sorted by id, so that lists keep their order.
//     sortHeroes(list, [](const hero::Hero& hero) { return HeroOrder{hero.lock, -hero.fight}; });
using HeroOrder = std::array<int64_t, 6>;
void sortHeroes(std::vector<HeroPtr>&, const std::function<HeroOrder(const hero::Hero&)>& keys);
