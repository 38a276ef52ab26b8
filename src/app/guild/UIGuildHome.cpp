#include "app/guild/guild_widgets.h"
#include "tables/global_value.h"

// Two ways to a guild: joining one or founding one.
class UIGuildHome : public UIBase {
    void onInit() override {
        nodes["Button_join"].onTap([] { g_openDlgWithName("UIGuildList"); });
        nodes["Button_found"].onTap([] {
            if (FAXINGNAME == "dorv" && g_player.vipexp < globalValue(GUILD_VIP_EXP))
                return g_showTipsById(1903 /*贵族%s可创建公会*/,
                                      {(globalValue(GUILD_VIP_EXP) - globalValue(GUILD_VIP_EXP_BASE)) / 300});
            g_openDlgWithName("UIGuildCreate");
        });
    }
};
SCREEN(UIGuildHome)
