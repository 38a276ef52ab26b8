#include "cache/GuideCache.h"
#include "cache/phone_reports.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "tables/player.h"
#include "tables/source.h"

// The player has reached a higher level: from g_player.last_lv to g_player.lv. Names the next two functions to open.
class UIPlayerLevelUp : public UIBase {
    void onInit() override {
        GuideCache->exitGuideDlg();
        loopEffect(nodes["Panel_effect"], 1076);
        if (!g_is_ios_check) playEffect(nodes["Panel_effect"], 1056);
        playEffect(nodes["Panel_effect"], 1054);
        celebrate(_root);
        stamp(nodes["Text_level_next"]);
        drawUI();
        sdk_updateUserInfo("LevelUp");
    }

    void drawUI() override {
        const int64_t before = g_player.last_lv, now = g_player.lv;
        nodes["Text_level_front"].setText(before);
        nodes["Text_level_next"].setText(now);
        nodes["Text_adventrue_front"].setText(g_tab<TAB_RoleExp>(before)->RiskValueLimit);
        nodes["Text_adventrue_next"].setText(g_tab<TAB_RoleExp>(now)->RiskValueLimit);

        constexpr int64_t NEVER = 999;
        auto ahead = g_tabSrc<TAB_OpenFunction>([now](const TAB_OpenFunction& function) {
            return function.GradeNum > std::max<int64_t>(now, 0) && function.GradeNum != NEVER && function.Icon != 0;
        });
        std::stable_sort(ahead.begin(), ahead.end(), g_sort_table_min(&TAB_OpenFunction::GradeNum));
        ahead.resize(2, &*g_tab<TAB_OpenFunction>(-1));
        nodes["Panel_have_some_open"].setVisible(ahead[0]->Icon);
        nodes["Image_no_open_end"].setVisible(!ahead[0]->Icon);
        drawFunction(nodes["Panel_open_1"], *ahead[0]);
        drawFunction(nodes["Panel_open_2"], *ahead[1]);
    }

    static void drawFunction(Node& panel, const TAB_OpenFunction& function) {
        panel.setVisible(function.Icon);
        panel["Text_func_name"].setText(function.s_Name);
        panel["Text_func_des"].setText(function.s_Describe);
        panel["Text_open_level"].setText(g_getStrById(107 /*%s级开启*/, {function.GradeNum}));
        panel["Image_open_func"].setPicture({"res/icon/UIOpenSystem/open_system_icon_", function.Icon, ".png"});
    }
};
SCREEN(UIPlayerLevelUp)
