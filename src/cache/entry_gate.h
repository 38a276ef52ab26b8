#pragma once
#include "cache/player.h"

// Whether a row of TAB_Island or TAB_SecretTreasure is open. It needs a player level and a server day, or instead a
// lower player level and a world level.
template <class Entry>
bool isEntryOpen(const Entry& entry) {
    if (g_player.lv >= entry.OpenLv && g_player.svropenday >= entry.SeverTime) return true;
    const auto& other = entry.u_OpenLv2;
    return other.size() > 0 && g_player.lv >= other[0] && g_player.worldLv >= other[1];
}
