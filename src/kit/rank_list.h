#pragma once
#include "cache/ranked.h"
#include "kit/players.h"
#include "tables/ids.h"

// Draws a ranking. Roles of `area`:
//   "ranks"    the list                     "none"    shown while it is empty
//   "own"      the player's own row         "podium"  an empty panel that becomes the three best, standing
//   "podium1" … "podium3"  a layout's own places of the three best
// Roles of a row, and of a place on the podium: those of drawPlayer, "medal" (an Image, for places 1 to 3), "place"
// (the number, for all others), "value", "extra", "praise" and "light" (shown for the player himself). A cell or own
// row without widgets gets the default ones (res/ccs/RankList.xml). So the shortest layout is
//     <Panel role="podium" style="rank.podium"/>
//     <ListView role="ranks" height="400"><Panel style="entry"/></ListView>
//     <Panel role="own" style="entry row.me"/>
// It must live as long as the widgets do: make it a member of the screen.
class RankList {
public:
    using Wording = std::function<std::string(int64_t)>;  // text for a value; null: the plain number
    // `unranked` is shown in the own row while the player has no place; 0: the number 0.
    explicit RankList(Node& area, TextId unranked = 624 /*未上榜*/, Wording value = nullptr, Wording extra = nullptr);

    std::function<void(const Ranked&)> look = [](const Ranked& row) { lookAt(row.who); };  // null: heads take no taps
    bool ownHead = true;                                 // the own row's head takes taps, too
    std::function<void(Node& row, const Ranked&)> more;  // draws more widgets of rows and podium, not of the own row
    int64_t unrankedValue = 0;                           // what the own row shows while the player is not listed

    // Without `own`, the player's entry is searched among the rows.
    void draw(const std::vector<Ranked>&, const Ranked* own = nullptr);
    void drawWaiting();  // until the answer comes: like an empty ranking, but without "none"

private:
    Node& _area;
    const TextId _unranked;
    const Wording _value, _extra;
    void drawEntry(Node& row, const Ranked&, Fn lookAtHead) const;
    void drawPodium(const std::vector<Ranked>&) const;
};

// Shows a medal for places 1 to 3 (role "medal"), else the number (role "place").
void drawPlace(Node& row, int64_t place);
void drawPlace(Node* medal, Node* label, int64_t place, const Words& words);  // either may be null
