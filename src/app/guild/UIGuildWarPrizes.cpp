#include "frame/frame.h"
#include "kit/bands.h"
#include "kit/most_of_drop.h"
#include "tables/guild_war.h"

// What the places of the war's ranking earn.
class UIGuildWarPrizes : public UIBase {
    void onInit() override {
        std::vector<Band> bands;
        for (const TAB_GuildWarRank& row : g_tabSrc<TAB_GuildWarRank>())
            bands.push_back({row.u_Rank[0], row.u_Rank[1], mostOfDrop(row.DropId)});
        drawBands(*this, bands);
    }
};
SCREEN(UIGuildWarPrizes)
KIND(UIGuildWarPrizes, OfGuild)
