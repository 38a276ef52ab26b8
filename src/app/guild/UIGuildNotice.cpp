#include "app/guild/guild_widgets.h"

// Edits the guild's notice.
class UIGuildNotice : public UIBase {
    Node& field = nodes["TextField_notice_des"];

    void onInit() override {
        _args.ignore(0);
        field.setText(myGuild().notice.empty() ? g_getStrById(884 /*欢迎加入我们的公会！*/) : myGuild().notice);
        nodes["Button_sure"].onTap([this] {
            if (!g_checkDesIsOk(field.text())) return g_showTipsById(494 /*内容含有不当词语或特殊字…*/);
            submit(faction::MSG_FACTION_NOTICE_REQ{.notice = field.text()}, [this] { close(); });
        });
    }
};
SCREEN(UIGuildNotice)
KIND(UIGuildNotice, OfGuild)
