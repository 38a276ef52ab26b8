#pragma once
#include "practice/people.h"
#include "proto/totem.h"

// Runes and treasures: each is an item of its own with rolled attributes, and names the hero who wears it.
namespace practice {

void rollGear(item::Item&, std::mt19937_64& luck);            // attributes, skills and score, in place of those it had
item::Prop rollAttribute(int64_t id, std::mt19937_64& luck);  // by a row of TAB_TreasureRandomAtt
void setWearer(Role&, int64_t itemId, int64_t heroid);

// The `item` and `totem` lists that go with a team which others look at. A computer player's heroes are dressed here,
// for show only: their power stays as it is.
struct Outfit {
    std::vector<item::Item> items;
    std::vector<totem::Totem> cards;
};
Outfit outfitOf(const Session&, const Person& owner, Team&);
}  // namespace practice
