#pragma once
#include "practice/people.h"
#include "proto/totem.h"

// Runes and treasures. Each is a single item with random attributes, and has the id of the hero who wears it.
namespace practice {

void rollGear(item::Item&, std::mt19937_64& luck);            // draws new attributes, skills and score
item::Prop rollAttribute(int64_t id, std::mt19937_64& luck);  // id: a row of TAB_TreasureRandomAtt
int64_t runeScore(const item::Item&);
void setWearer(Role&, int64_t itemId, int64_t heroid);

// The `item` and `totem` lists of a team that others look at. The heroes of computer players get their items here, only
// for show: these don't change their power.
struct Outfit {
    std::vector<item::Item> items;
    std::vector<totem::Totem> cards;
};

Outfit outfitOf(const Session&, const Person& owner, Team&);
}  // namespace practice
