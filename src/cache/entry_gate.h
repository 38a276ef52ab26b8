#pragma once
#include "cache/player.h"

// The gate of a row of TAB_Island or TAB_SecretTreasure: level and server day, or a lower level in a world that has
// grown.
template <class Entry>
bool isEntryOpen(const Entry& entry) {
    if (g_player.lv >= entry.OpenLv && g_player.svropenday >= entry.SeverTime) return true;
    const auto& other = entry.u_OpenLv2;
    return other.size() > 0 && g_player.lv >= other[0] && g_player.worldLv >= other[1];
}
