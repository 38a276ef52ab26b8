#include "tables/source.h"

Gate closedGate(const TAB_Source& source, const PlayerProgress& player) {
    if (player.lv < source.NeedPlayerLv) return Gate::Level;
    if (player.levelid >= 0 && player.levelid < source.NeedLevel) return Gate::Stage;
    if (player.svropenday < source.NeedDay) return Gate::Day;
    return source.NeedGuild && !player.guild ? Gate::Guild : Gate::Open;
}

bool isOpen(const TAB_OpenShow& place, int64_t lv, int64_t worldLv) {
    // Either {level}, or {level, lower level, the world level from which the lower level is enough}.
    const List& levels = place.u_OpenParms;
    return lv >= levels[0] || (levels.size() > 2 && lv >= levels[1] && worldLv >= levels[2]);
}
