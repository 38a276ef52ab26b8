#include "app/guild/guild_widgets.h"

// The leader's own card, from which he hands over the lead.
class UIGuildMemberInfo : public UIBase {
    void onInit() override {
        drawMemberCard(nodes, {.name = g_player.name,
                               .lv = g_player.lv,
                               .authority = myGuild().authority,
                               .configid = g_player.configid,
                               .headframe = g_player.head_frame,
                               .battle_power = g_player.fightpower});
        nodes["Text_pick_des"].setText(g_getStrById(469 /*移交后你将成为普通成员*/));
        nodes["Button_give_man"].onTap([this] {
            g_openDlgWithName("UIGuildlSelectHeader", DlgManager::_window, Value::list({2}));
            close();
        });
    }
};
SCREEN(UIGuildMemberInfo)
KIND(UIGuildMemberInfo, OfGuild)
