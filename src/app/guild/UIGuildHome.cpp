#include "app/guild/guild_widgets.h"

// Two ways to a guild: joining one or founding one.
class UIGuildHome : public UIBase {
    void onInit() override {
        nodes["Button_join"].onTap([] { g_openDlgWithName("UIGuildList"); });
        nodes["Button_found"].onTap([] {
            if (FAXINGNAME == "dorv" && g_player.vipexp < globalValue(344))
                return g_showTipsById(1903 /*贵族%s可创建公会*/, {(globalValue(344) - globalValue(332)) / 300});
            g_openDlgWithName("UIGuildCreate");
        });
    }
};
SCREEN(UIGuildHome)
