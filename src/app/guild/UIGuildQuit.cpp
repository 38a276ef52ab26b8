#include "app/guild/guild_widgets.h"

// Asks before the player quits his guild (`_type` 1) or dissolves it (2). setData gives `_type` and `callBack`.
class UIGuildQuit : public UIBase {
    void onInit() override {
        nodes["Text_sure"].setText(g_getStrById(73 /*确定*/));
        nodes["Text_close"].setText(g_getStrById(74 /*取消*/));
        nodes["Button_Close"].onTap([this] { close(); });
    }

    void setData(const Value& data) override {
        const bool quits = data["_type"].toInt() == 1;
        nodes["Image_title"].setVisible(quits);
        nodes["Image_title_dissolve"].setVisible(!quits);
        nodes["Text_tips_quit"].setText(
            g_getStrById(quits ? 455 /*确定退出公会【%s】吗？*/ : 456 /*确定解散公会【%s】吗？*/, {myGuild().name}));
        const std::string after = g_getStrById(myGuild().exitcount ? 458 /*退出后12小时内不能加入其…*/
                                                                   : 457 /*首次退出后可以立即加入其…*/);
        nodes["Text_tips_warning"].setText(quits ? after
                                                 : g_getStrById(459 /*解散后公会的一切都将消失…*/) + "\n" + after);
        nodes["Button_Sure"].onTap([this, callBack = data["callBack"]] {
            callBack.call();
            close();
        });
    }
};
SAMPLE(UIGuildQuit, {{"_type", 1}})
SCREEN(UIGuildQuit)
KIND(UIGuildQuit, OfGuild)
