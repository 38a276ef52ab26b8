#include "app/guild/guild_widgets.h"

// The sixteen badges. Opened with a list: 1 and a function that takes the badge of a guild that is being founded, or 2
// to change that of the player's guild.
class UIGuildSelectIcon : public UIBase {
    static constexpr size_t BADGES = 16;
    const bool founding = _args[0].toInt() == 1;
    const Value setGuildIcon = _args[1];

    void onInit() override {
        nodes["ListView_revise_badge_hero"].fillCells(BADGES, [this](Node& cell, int badge) {
            cell["Image_icon"].setPicture(badgePicture(badge));
            cell.onTap([this, badge] { selectIcon(badge); });
        });
    }

    void selectIcon(int64_t badge) {
        if (!founding) return confirm("确定更换公会徽章吗？", [this, badge] { sureChangeIcon(badge); });
        setGuildIcon.call(badge);
        close();
    }

    void sureChangeIcon(int64_t badge) {
        send(faction::MSG_FACTION_ICON_REQ{.icon = badge});
        close();
    }
};
SAMPLE(UIGuildSelectIcon, Value::list({2}))
SCREEN(UIGuildSelectIcon)
