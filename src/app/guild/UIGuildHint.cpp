#include "app/guild/guild_widgets.h"
#include "tables/global_value.h"

// Buys the guild more challenges on the board of difficulties.
class UIGuildHint : public UIBase {
    void onInit() override {
        nodes["Text_num"].setText(globalValue(GUILD_COPY_PURCHASE_PRICE));
        nodes["Text_buy_num"].setText(
            {globalValue(GUILD_COPY_PURCHASES) - myGuild().buyLevel, "/", globalValue(GUILD_COPY_PURCHASES)});
        nodes["Text_buy_active"].setText(g_getStrById(1111 /*公会活跃：%s*/, {myGuild().enliven}));
        nodes["Button_sure"].onTap([this] { buy(); });
    }

    void buy() {
        if (myGuild().buyLevel >= globalValue(GUILD_COPY_PURCHASES)) return g_openTips("公会的购买次数已用完");
        if (myRights().Challenge != 1) return g_openTips("你的职位不能购买挑战次数");
        if (g_submit(faction::MSG_FACTION_LEVEL_BUY_REQ{}, {.costs = true})) close();
    }
};
SCREEN(UIGuildHint)
