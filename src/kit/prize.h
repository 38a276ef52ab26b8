#pragma once
#include "platform/words.h"

class Node;
struct TAB_Item;

namespace item {
struct Award;
}

// A reward of a calendar, which glows when it can be claimed. Roles of the cell: "prize" (the icon), "glow" (the light,
// as wide as the icon) and "taken" (shown when it has been claimed; without it the icon gets a mark). A tap on the cell
// claims a reward that is ready, and opens the details of any other.
enum class Prize : uint8_t { Waiting, Ready, Taken };

inline Prize prizeState(bool reached, bool taken) {
    return taken ? Prize::Taken : reached ? Prize::Ready : Prize::Waiting;
}

void drawPrize(Node& cell, const item::Award&, Prize, Fn claim, int64_t effect = 39);

// Plays a light around an item that the player has just got, in the cell's "Panel_show_effect". It depends on the
// item's quality.
void addItemEff(Node& cell, const TAB_Item&);
