#include "app/guild/guild_widgets.h"
#include "kit/cost.h"
#include "tables/global_value.h"

// Starts the impeachment of a leader who has stayed away.
class UIGuildImpeach : public UIBase {
    void onInit() override {
        nodes["Text_money_num"].setText(globalValue(IMPEACHMENT_PRICE));
        nodes["Button_impeach"].onTap([this] {
            if (!holdsOr(Short::Offer, {{DIAMONDS, globalValue(IMPEACHMENT_PRICE)}})) return;
            submit(faction::MSG_FACTION_IMPEACH_REQ{}, {.hide = true});
        });
    }
};
SCREEN(UIGuildImpeach)
KIND(UIGuildImpeach, OfGuild)
