#include "app/guild/guild_widgets.h"
#include "tables/global_value.h"

// Gives the guild a new name, for diamonds.
class UIGuildRename : public UIBase {
    void onInit() override {
        nodes["Text_money_num"].setText(globalValue(GUILD_RENAME_PRICE));
        nodes["Button_sure"].onTap([this] { changName(); });
    }

    void changName() {
        const std::string name = nodes["TextField_name"].text();
        if (name.empty() || !checkGuildName(name)) return;
        submit(faction::MSG_FACTION_NAME_REQ{.name = name}, [this] { close(); },
               {.toast = 1870 /*公会改名成功*/, .alone = true});
    }
};
SCREEN(UIGuildRename)
KIND(UIGuildRename, OfGuild)
