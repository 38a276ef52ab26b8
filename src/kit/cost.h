#pragma once
#include "cache/held.h"
#include "frame/widgets.h"
#include "platform/widgets/node.h"
#include "tables/table.h"

// What something costs: rows give it as pairs of item and count, and an empty list costs nothing.
//     if (holdsOr(Short::Offer, step->u_Cost.pairs())) send(…);
using Cost = std::vector<List::Pair>;

bool holds(const Cost&, int64_t times = 1);

// What the player is told of the first item that is short: where to buy it or to find it, only where to find it,
// nothing.
enum class Short : uint8_t { Offer, Sources, Silent };
void tellShort(Short, const Cost&, int64_t times = 1);
// Asked before whatever is paid for: a tap never pays what the player can't have seen.
// For a level that rises under his finger ask `holds`, as GrowthButton does.
bool holdsOr(Short, const Cost&, int64_t times = 1);

// Each child of role "cost" shows a pair: its picture (role "picture", a tap opens the details) and its number (role
// "number"), red where it is short, which follows what the player holds. Children without a pair are hidden.
enum class CostLook : uint8_t { HeldOfPrice, Price };  // "120/300" or "300"
void drawCost(Node& panel, const Cost&, int64_t times = 1, CostLook = CostLook::HeldOfPrice);
// The price on the button of a draw (style `draw`), in its roles "picture" and "number"; a tap there is the button's.
void drawPrice(Node& button, List::Pair price);
inline Color costColor(bool enough) { return enough ? Color{} : RED; }  // of the number, wherever else one stands
