// The pictures of the line-up scene that follow from its tables.
#include <algorithm>

#include "platform/widgets/theme.h"
#include "standin/picture_family.h"
#include "tables/lineup.h"

// The mark on the ground under a slot, in the colour of its hero's quality; 0 is an empty one.
PICTURES(slotMarks, "ui_line") {
    const bool held = wanted.number >= 1 && wanted.number <= 7;
    const Color color = themeColor(held ? "quality" + std::to_string(wanted.number) : "rim").value_or(Color{});
    PictureSheet sheet(104, 48, density);
    sheet.group("line-mark", 52, 24, 1, Inks{{{"quality", color}}});
    return sheet.take();
}

// A formation as the left side stands in it, with its front on the right; other numbers are the plates behind.
PICTURES(formations, "ui_linearray") {
    const auto rows = g_tabSrc<TAB_Arrangment>([&](auto& row) { return int64_t(row.u_IconShow[0]) == wanted.number; });
    if (rows.empty()) return tightPicture("line-plate", density, false);
    const List points = rows[0]->u_Point;
    PictureSheet sheet(96, 96, density);
    for (int64_t slot = 1; slot <= 9; slot++)
        sheet.group(std::count(points.begin(), points.end(), slot) ? "line-point" : "line-gap",
                    float(80 - (slot - 1) / 3 * 32), float(16 + (slot - 1) % 3 * 32), 1);
    return sheet.take();
}
