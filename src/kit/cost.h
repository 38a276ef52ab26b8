#pragma once
#include "cache/held.h"
#include "frame/widgets.h"
#include "platform/widgets/node.h"
#include "tables/table.h"

// A price: pairs of item and count, as tables have them. An empty list costs nothing.
//     if (holdsOr(Short::Offer, step->u_Cost.pairs())) send(…);
using Cost = std::vector<List::Pair>;

// True if the player can pay the price `times` times. It tells him nothing: when he taps a button, use holdsOr.
bool holds(const Cost&, int64_t times = 1);

// What the player is shown if he can't pay. Offer: a popup that sells the missing item, or says where to find it.
// Sources: where to find it. Silent: nothing.
enum class Short : uint8_t { Offer, Sources, Silent };
void tellShort(Short, const Cost&, int64_t times = 1);
// Call this once per tap on a button that costs something. If the player can't pay, he is told what is missing. Blind
// taps (UnderFinger) don't pay. If a button is tapped quickly for one level after another, use `holds` instead, as
// GrowthButton does.
// Call it also while the button is free, with a count of 0: then its first price in diamonds is told before it is paid.
// If a question with the price follows anyway, use `holds` and `tellShort` instead.
bool holdsOr(Short, const Cost&, int64_t times = 1);

// Shows one pair in each child of `panel` that has the role "cost", and hides the children that are left over. Roles in
// a child: "picture" (a tap opens the item's details) and "number" (red if the player has too few). The number is drawn
// again whenever the player's holdings change.
enum class CostLook : uint8_t { HeldOfPrice, Price };  // "120/300" or "300"
void drawCost(Node& panel, const Cost&, int64_t times = 1, CostLook = CostLook::HeldOfPrice);
// Shows the price on a button of style `draw`, in its roles "picture" and "number". A tap on the picture taps the
// button.
void drawPrice(Node& button, List::Pair price);
inline Color costColor(bool enough) { return enough ? Color{} : RED; }  // for a price that a screen draws by itself
