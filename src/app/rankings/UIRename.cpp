#include "cache/player.h"
#include "frame/frame.h"

// A plain dialog for a new name. The profile has its own, UISpaceRename.
class UIRename : public UIBase {
    void onInit() override {
        nodes["Text_name_free"].setVisible(g_player.changenamenum == 0);
        nodes["Button_Sure"].onTap([this] { rename(); });
    }

    void rename() {
        const std::string name = nodes["TextField_name"].text();
        if (name.empty()) return g_showTipsById(168 /*请输入新的名字*/);
        confirm(g_getStrById(185 /*确定使用这个名字吗？*/), [this, name] {
            submit(player::MSG_PLAYER_CHANGENAME_REQ{.name = name}, [this] { close(); }, {.alone = true});
        });
    }
};
SCREEN(UIRename)
