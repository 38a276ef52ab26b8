#pragma once
#include "cache/owned.h"
#include "frame/value.h"
#include "kit/attributes.h"

// Runes and treasures. Each of them has its own attributes, so they don't stack.
std::unique_ptr<Node> gearIcon(const item::Item&);  // with the level of a refined rune
// Shows the icon in a slot. A tap opens the details, whose arguments `more` adds to.
void showGear(Node& slot, const ItemPtr&, const Value& more = {});
Attributes runeAttributes(const item::Item& rune);
Attributes rolledAttributes(const item::Item& treasure);
