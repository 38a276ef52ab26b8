#pragma once
#include "tables/campaign.h"

// The chapter on the panel `mapId` of the map. If there is none, the empty row.
inline const TAB_Chapter& chapterOfMap(int64_t mapId) {
    const TAB_Chapter* found = &*g_tab<TAB_Chapter>(-1);
    for (const TAB_Chapter& chapter : g_tabSrc<TAB_Chapter>())
        if (chapter.MapID == mapId) found = &chapter;
    return *found;
}
