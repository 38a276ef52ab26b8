#include "cache/ActivityCache.h"
#include "cache/GuideCache.h"
#include "cache/phone_reports.h"
#include "cache/player.h"
#include "frame/audio_utils.h"
#include "frame/frame.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "kit/rewards.h"
#include "proto/recharge.h"
#include "tables/player.h"
#include "tables/source.h"

// After a battle: the player has risen from level g_player.last_lv to g_player.lv. Shows what that gives and the next
// two functions to open. g_checkLevelUp() opens it.
class UILevelUp : public UIBase {
    void onInit() override {
        GuideCache->exitGuideDlg();
        send(recharge::MSG_RECHARGE_GETRECHARGELIST_REQ{});
        sdk_updateUserInfo("LevelUp");
        sdk_reportInfo("levelup");
        ActivityCache->openFirstActivity();
        nodes["Panel_guide_close"].onTap([this] { closeUI(); });
        playEffect(nodes["Panel_lvup_effect"], 9);
        celebrate(_root);
        stamp(nodes["Text_lvup_next"]);
        AudioUtils::playEffect("characterlvup");
        drawUI();
    }

    void drawUI() override {
        g_checkNeedGuildTask();
        nodes["Text_lvup_now"].setText(g_player.last_lv);
        nodes["Text_lvup_next"].setText(g_player.lv);
        std::vector<item::Award> rewards;
        for (int64_t level = g_player.last_lv + 1; level <= g_player.lv; level++)
            for (const item::Award& one : dropRewards(g_tab<TAB_RoleExp>(level)->HeroLvDrop)) {
                const auto same = std::find_if(rewards.begin(), rewards.end(), [&](const item::Award& other) {
                    return other.configid == one.configid;
                });
                if (same == rewards.end())
                    rewards.push_back(one);
                else
                    same->count += one.count;
            }
        showRewards(nodes["ListView_att"], rewards);
        auto ahead = g_tabSrc<TAB_Source>(
            [](const TAB_Source& row) { return row.LevelShow == 1 && row.NeedPlayerLv > g_player.lv; });
        std::stable_sort(ahead.begin(), ahead.end(), g_sort_table_min(&TAB_Source::NeedPlayerLv));
        nodes["Panel_newfun_stay"].setVisible(ahead.empty());
        if (Node* heading = _root.role("ahead")) heading->setVisible(!ahead.empty());
        for (size_t i = 0; i < 2; i++) {
            Node& panel = nodes[{"Panel_newfun_name_", i + 1}];
            panel.setVisible(i < ahead.size());
            if (i >= ahead.size()) continue;
            const TAB_Source& function = *ahead[i];
            panel["Text_fun_name"].setText(function.s_Name);
            panel["Text_fun_des"].setText(function.s_Describe);
            panel["Text_fun_open_lv"].setText(g_getStrById(7 /*%s级开启*/, {function.NeedPlayerLv}));
            panel["Image_fun_icon"].setPicture({"res/icon/UIOpenSystem/open_system_icon_", function.Icon, ".png"});
        }
    }

    void closeUI() override {
        close();
        g_player.last_lv = g_player.lv;
        for (const char* name : {"UIHookFunction", "UIHook", "UICity"})  // they show what the new level opens
            if (UIBase* screen = g_manager->find(name)) screen->drawUI();
        g_checkNeedGuildTask();
        if (g_player.lv < 40) g_checkWeakGuideOver(name());
        g_checkLearnTaskEnd(name());
    }

    void followUp(Leave) override { g_checkLevelUp(); }
};
SCREEN(UILevelUp)
KIND(UILevelUp, Result)
