#pragma once
#include "frame/frame.h"

// The tabs of the treasure popups, which are the cells of ListView_star_level. `select` takes an index from 0; the list
// of goods then begins at its top again.
inline void drawTreasureTabs(Node& screen, std::vector<std::string> captions, int open,
                             std::function<void(int)> select) {
    screen["ListView_star_level"].fill(std::move(captions),
                                       [&screen, open, select](Node& tab, const std::string& caption, int index) {
                                           tab["Text_week"].setText(caption);
                                           tab["Button_week"].setBright(index != open).onTap([&screen, select, index] {
                                               screen["ListView_commodity"].scrollTo(0);
                                               select(index);
                                           });
                                       });
}

constexpr int64_t TREASURE_KINDS = 12;
