#pragma once
#include "cache/ranked.h"
#include "kit/players.h"
#include "tables/ids.h"

// A ranking in the roles that `area` has:
//   "ranks"    the list                     "none"    shown while it is empty
//   "own"      the player's own row         "podium"  an empty panel that becomes the three best, standing
//   "podium1" … "podium3"  a layout's own places of the three best
// A row or a place has the roles of drawPlayer, and "medal" (an Image, places 1 to 3), "place" (the number of all
// others), "value", "extra", "praise" and "light" (shown on the player's own). A cell or own row without widgets gets
// the usual ones (res/ccs/RankList.xml), so that the shortest layout is
//     <Panel role="podium" style="rank.podium"/>
//     <ListView role="ranks" height="400"><Panel style="entry"/></ListView>
//     <Panel role="own" style="entry row.me"/>
// It must live as long as the widgets do: make it a member of the screen.
class RankList {
public:
    using Wording = std::function<std::string(int64_t)>;  // of a value; null: the plain number
    // `unranked` is the id of the text that stands for no place; 0 shows the number 0.
    explicit RankList(Node& area, TextId unranked = 624 /*未上榜*/, Wording value = nullptr, Wording extra = nullptr);

    std::function<void(const Ranked&)> look = [](const Ranked& row) { lookAt(row.who); };  // null: heads take no taps
    bool ownHead = true;                                                                   // takes taps as well
    std::function<void(Node& row, const Ranked&)> more;  // a screen's own widgets; for rows and podium, not the own row
    int64_t unrankedValue = 0;                           // what the own row shows while the player is not listed

    // Without `own` the player is looked for among the rows.
    void draw(const std::vector<Ranked>&, const Ranked* own = nullptr);
    void drawWaiting();  // before the answer: empty places, and no word that the list is empty

private:
    Node& _area;
    const TextId _unranked;
    const Wording _value, _extra;
    void drawEntry(Node& row, const Ranked&, Fn lookAtHead) const;
    void drawPodium(const std::vector<Ranked>&) const;
};

// The medal of places 1 to 3 (role "medal") or the number (role "place").
void drawPlace(Node& row, int64_t place);
void drawPlace(Node* medal, Node* label, int64_t place, const Words& words);  // either may be null
