#include "frame/frame.h"
#include "kit/rich_text.h"
#include "tables/text.h"

// What the age on the login screen means.
class UIRightAgeTips : public UIBase {
    void onInit() override {
        nodes["ListView_explain"].fill(
            std::vector<LocalId>{3001 /*本游戏是一款角色收集与策…*/, 3002 /*游戏以纸灯剧场为舞台，画…*/,
                                 3003 /*游戏中有用户实名认证系统…*/, 3004 /*游戏鼓励玩家收集、思考和…*/},
            [](Node& cell, LocalId id) {
                setRich(cell["Text_explain"], "#C(#333E5F)" + std::string(g_tab<TAB_local>(id)->s_Describe_cn));
            });
    }
};
SCREEN(UIRightAgeTips)
