#pragma once
#include "platform/words.h"

class Node;
struct TAB_Item;
namespace item {
struct Award;
}

// A reward of a calendar that glows until it is taken. The cell shows the icon in its widget of role "prize" and the
// light in that of role "glow", which has the icon's width; one that is taken shows the widget of role "taken", or else
// the icon's own mark. A tap on the cell claims a prize that is ready and shows the details of any other.
enum class Prize : uint8_t { Waiting, Ready, Taken };
inline Prize prizeState(bool reached, bool taken) {
    return taken ? Prize::Taken : reached ? Prize::Ready : Prize::Waiting;
}
void drawPrize(Node& cell, const item::Award&, Prize, Fn claim, int64_t effect = 39);

// The light of its quality around something just received, in the cell's "Panel_show_effect".
void addItemEff(Node& cell, const TAB_Item&);
