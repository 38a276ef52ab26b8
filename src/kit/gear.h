#pragma once
#include "cache/owned.h"
#include "frame/value.h"
#include "kit/attributes.h"

// Runes and treasures, each of which is a thing of its own.
std::unique_ptr<Node> gearIcon(const item::Item&);  // a refined rune tells its level
// Its icon in a slot; a tap opens its details, with `more` among their arguments.
void showGear(Node& slot, const ItemPtr&, const Value& more = {});
Attributes runeAttributes(const item::Item& rune);
Attributes rolledAttributes(const item::Item& treasure);
