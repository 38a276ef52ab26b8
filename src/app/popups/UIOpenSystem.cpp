#include "cache/player.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/jump.h"
#include "tables/drop.h"
#include "tables/source.h"

// Every function that opens at a level, with a reward for it. A tap on the picture explains it and leads there.
class UIOpenSystem : public UIBase {
    enum State { Claimed, Locked, Ready };

    std::vector<const TAB_OpenSystem*> functions =  // sorted once: claimable ones first
        g_tabSrc<TAB_OpenSystem>([](const TAB_OpenSystem&) { return true; });
    int64_t source = 0;  // of the function that is explained

    void onInit() override {
        std::stable_sort(functions.begin(), functions.end(), [](const TAB_OpenSystem* a, const TAB_OpenSystem* b) {
            return std::pair(-stateOf(*a), a->GradeNum) < std::pair(-stateOf(*b), b->GradeNum);
        });
        nodes["Panel_tips"].onTap([this] { closeUI(); });
        nodes["Button_get"].onTap([this] { goToPlace(source); });
        drawOn<player::MSG_PLAYER_OPEN_FUN_RESP, player::MSG_PLAYER_UPDATE_RESP>();  // the latter tells what is claimed
        drawUI();
    }

    void closeUI() override {
        if (nodes["Panel_tips"].visible())
            nodes["Panel_tips"].setVisible(false);
        else
            close();
    }

    static bool isOpen(const TAB_OpenSystem& function) { return function.GradeNum <= g_player.lv; }

    static State stateOf(const TAB_OpenSystem& function) {
        return g_isFinishByIndex(g_player.funid, function.id) ? Claimed : isOpen(function) ? Ready : Locked;
    }

    static Words picture(const TAB_OpenSystem& function) {
        return {"res/icon/UIOpenSystem/open_system_icon_", function.Icon, ".png"};
    }

    void drawUI() override {
        nodes["ListView_sys"].fill(functions,
                                   [this](Node& cell, const TAB_OpenSystem* function) { createItem(cell, *function); });
    }

    void createItem(Node& cell, const TAB_OpenSystem& function) {
        constexpr Color INK{0x85, 0x69, 0x4F}, GREY{221, 221, 221}, GREEN{26, 241, 167};
        const State state = stateOf(function);
        cell["Text_name"].setText(function.s_Name);
        cell["Image_func_icon"].setPicture(picture(function)).onTap([this, &function] { touchItem(function); });
        cell["Image_bg_get"].setVisible(isOpen(function));
        cell["Image_bg_over"].setVisible(!isOpen(function));
        cell["Image_mask"].setVisible(state == Claimed);
        Node& level = cell["Text_open_des"];
        if (state == Locked)
            level.setText(g_getStrById(1083 /*%s级开启*/, {function.GradeNum})).setColor(INK);
        else
            level.setText(g_getStrById(1273 /*已开启*/)).setColor(state == Ready ? GREEN : GREY);
        cell["Panel_item"].setDot(state == Ready);  // a tap on it claims
        cell["Panel_effect_get"].clear();
        if (state == Ready) loopEffect(cell["Panel_effect_get"], 1098);

        const std::vector<List::Pair> rewards = g_getRewardByDropId(function.OpenReward);
        if (rewards.empty()) report({"奖励id错误", function.OpenReward});
        const List::Pair reward = rewards.empty() ? List::Pair() : rewards[0];
        cell["Panel_item"].show(itemIcon(reward.id)).setAnchor(.5f, .5f).setScale(.7f);
        cell["Text_num"].setText(g_getBigNumString(reward.count));
        cell["Panel_item"].onTap([&function] {
            if (stateOf(function) != Claimed) g_submit(player::MSG_PLAYER_OPEN_FUN_REQ{.configid = function.id});
        });
    }

    void touchItem(const TAB_OpenSystem& function) {
        source = function.SoureId;
        nodes["Text_sys_name"].setText(function.s_Name);
        nodes["Text_function_des"].setText(function.s_Describe);
        nodes["Image_func_icon_tip"].setPicture(picture(function));
        nodes["Text_noopen"].setText(g_getStrById(1083 /*%s级开启*/, {function.GradeNum}));
        nodes["Button_get"].setVisible(isOpen(function));
        nodes["Button_noopen"].setVisible(!isOpen(function));
        nodes["Panel_tips"].setVisible(true);
    }
};
SCREEN(UIOpenSystem)
