#include "app/guild/guild_widgets.h"
#include "kit/cost.h"

// Starts the impeachment of a leader who has stayed away.
class UIGuildImpeach : public UIBase {
    void onInit() override {
        nodes["Text_money_num"].setText(globalValue(10004));
        nodes["Button_impeach"].onTap([this] {
            if (!holdsOr(Short::Offer, {{8002, globalValue(10004)}})) return;
            submit(faction::MSG_FACTION_IMPEACH_REQ{}, {.hide = true});
        });
    }
};
SCREEN(UIGuildImpeach)
KIND(UIGuildImpeach, OfGuild)
