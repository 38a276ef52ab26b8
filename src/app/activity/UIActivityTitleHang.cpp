#include "app/activity/ActBase.h"
#include "kit/goods.h"
#include "kit/icon.h"
#include "kit/rewards.h"

// An exchange: its text, its currency, some of its goods, and the way into its shop.
class UIActivityTitleHang : public ActBase {
    void uiInit() override {
        nodes["Button_exchange"].onTap([this] {
            markerOf("UIActivityTitle", "Button_crossing", tabKey(*reader)).markSeen();
            PushManager::push();
            g_openDlgWithName("UIActivityShop", DlgManager::_window, {{"activityid", activityid}});
        });
    }

    void drawUI() override {
        const Rule first = reader->rule.empty() ? Rule() : reader->rule[0];
        nodes["Text_title"].setText(reader->activityname);
        nodes["Text_rule"].setText(reader->des);
        nodes["Text_time_des"].setText(g_getStrById(1383 /*剩余时间：*/));
        countdown(nodes["Text_over_time"], reader->endtime, {.over = 1841 /*活动已结束*/});
        drawHeld(nodes["Image_item"], nodes["Text_item_num"], firstOf(first.cost).configid);
        if (const int64_t icon = g_tab<TAB_Item>(firstOf(first.award).configid)->Icon)
            nodes["Image_pic"].setPicture({"res/icon/HeroMvp/heromvp_", icon, ".png"});

        std::vector<item::Award> samples;
        for (const Rule& rule : reader->rule)
            if (samples.size() < 4) samples.push_back({.configid = firstOf(rule.award).configid});
        showRewards(nodes["ListView_reward"], samples,
                    [](Node& cell, const item::Award&, int) { setMark(cell, Mark::Count, false); });
        if (UIBase* shop = g_manager->find("UIActivityShop")) shop->drawUI();
    }
};
SCREEN(UIActivityTitleHang)
