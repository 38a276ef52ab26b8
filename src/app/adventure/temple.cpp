#include "app/adventure/temple.h"

#include "frame/frame.h"
#include "kit/players.h"
#include "kit/stand.h"
#include "tables/adventure.h"
#include "tables/player.h"

void standOnSeat(Node& holder, const temple::Seat& seat, float scale) {
    const int64_t guard = g_tab<TAB_Temple>(seat.pos)->u_Show[0][0];
    if (seat.info.id)
        stand(holder, seat.info.configid, scale);
    else
        standBody(holder, guard, scale);
}

std::string seatName(const temple::Seat& seat) {
    return seat.info.id ? seat.info.name : std::string(g_tab<TAB_Temple>(seat.pos)->s_Name);
}

void drawHonour(Node& panel, int64_t title) {
    panel.role("honour")->setPicture({"res/icon/Honor/honor_", g_tab<TAB_RoleTitle>(title)->TitlesIcon, ".png"});
    drawTitle(*panel.role("title"), title);
}
