#pragma once
#include "tables/campaign.h"

// The chapter on that panel of the map; the empty row where there is none.
inline const TAB_Chapter& chapterOfMap(int64_t mapId) {
    const TAB_Chapter* found = &*g_tab<TAB_Chapter>(-1);
    for (const TAB_Chapter& chapter : g_tabSrc<TAB_Chapter>())
        if (chapter.MapID == mapId) found = &chapter;
    return *found;
}
