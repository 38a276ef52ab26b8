#include "app/city/gates.h"

#include "cache/ResonanceCache.h"
#include "cache/player.h"
#include "frame/frame.h"

static bool isOpen(const TAB_OpenShow& row) {
    return isOpen(row, g_player.lv, g_player.worldLv) || (row.s_UiName == "UIResonance" && ResonanceCache->isOpend());
}

Doorway doorwayOf(const TAB_OpenShow& row) {
    const bool open = isOpen(row), quiet = row.OpenLv == 0;
    if (row.s_UiName != "UIResonance") {
        if (row.BtnParms > g_player.lv) return {false, true, !quiet, quiet};  // announced before it can open
        if (!open && row.u_OpenParms.size() == 3) return {true, true, !quiet, !marlo()};
    }
    return open ? Doorway{} : Doorway{true, true, true, !marlo(), marlo() && row.s_UiName != "UIResonance"};
}

bool refuseEntrance(const TAB_OpenShow& row) {
    const List& needed = row.u_OpenParms;
    if (needed.size() == 2 || isOpen(row)) return false;
    if (needed.size() == 3)
        g_showTipsById(2791 /*%s级且世界等级%s，或%s级开…*/,
                       {int64_t(needed[1]), int64_t(needed[2]), int64_t(needed[0])});
    else
        g_showTipsById(7 /*%s级开启*/, {int64_t(needed[0])});
    return true;
}
