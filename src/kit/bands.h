#pragma once
#include <string>
#include <vector>

#include "proto/item.h"
#include "tables/ids.h"

class Node;
class UIBase;

// What the places from..to of a ranking earn.
struct Band {
    int64_t from = 0, to = 0;
    std::vector<item::Award> rewards;
    std::string words = {};  // in place of "4-10"
};
const Band* bandOf(const std::vector<Band>&, int64_t place);  // the last one that holds it, or null

// The list of role "bands", each row with "medal" (a band of one place up to 3) or "place", and "rewards". The player's
// own row has "ownMedal" or "ownPlace", and "ownRewards"; outside all bands it shows the text `unranked`.
void drawBands(UIBase&, const std::vector<Band>&, int64_t ownPlace = 0, TextId unranked = 624 /*未上榜*/);
void drawBands(Node& area, const std::vector<Band>&, int64_t ownPlace = 0, TextId unranked = 624 /*未上榜*/);
