#pragma once
#include "cache/MazeCache.h"

inline MazeState::Data& mazeData() { return MazeCache->MazeData; }
Words eventPicture(int64_t event);

void drawHealth(Node& bar, int64_t health);
// A hero in the cell's "Panel_hero", and its health in "LoadingBar_hp".
void drawMazeHero(Node& cell, const maze::MazeHero&, bool selected = false);
// Lists the run's heroes, with `selected` marked. A tap chooses a living hero, or shows the text `fallen`.
void drawParty(Node& list, int64_t selected, TextId fallen, const std::function<void(int64_t id)>& choose);
void drawParty(Node& list);  // a tap chooses the hero who fights next

void toastAwards(const std::vector<item::Award>&);
void countDownToReset(Node& label, TextId text);  // a rich text with a slot for the time
