#pragma once
#include <string>
#include <vector>

#include "proto/item.h"
#include "tables/ids.h"

class Node;
class UIBase;

// The rewards for the places `from` to `to` of a ranking.
struct Band {
    int64_t from = 0, to = 0;
    std::vector<item::Award> rewards;
    std::string words = {};  // shown instead of "4-10"
};

const Band* bandOf(const std::vector<Band>&, int64_t place);  // the last band that includes `place`, or null

// Fills the list of role "bands". Roles of a row: "medal" (if the band is a single place from 1 to 3) or "place", and
// "rewards". "ownMedal" or "ownPlace" shows the player's own place, and "ownRewards" its rewards. If no band includes
// it, the text `unranked` is shown.
void drawBands(UIBase&, const std::vector<Band>&, int64_t ownPlace = 0, TextId unranked = 624 /*未上榜*/);
void drawBands(Node& area, const std::vector<Band>&, int64_t ownPlace = 0, TextId unranked = 624 /*未上榜*/);
