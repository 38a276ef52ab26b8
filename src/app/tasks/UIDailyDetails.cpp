#include "frame/frame.h"
#include "kit/jump.h"
#include "kit/rewards.h"
#include "tables/task.h"

// An entry of the week's calendar, the row `_type` of TAB_ActivityCalendar: when it is open and what it gives.
class UIDailyDetails : public UIBase {
    const int64_t entry = _args["_type"].toInt();

    void onInit() override {
        const auto row = g_tab<TAB_ActivityCalendar>(entry);
        nodes["Button_go"].setVisible(bool(row)).onTap([row] { goToPlace(row->Jumpid); });
        if (!row) return;
        nodes["Text_base"].setText(row->s_AcName);
        nodes["Text_time"].setText(g_getStrById(1327 /*活动时间：*/));
        nodes["Text_time1"].setText(row->s_AcTime);
        nodes["Text_describe"].setText(g_getStrById(1328 /*活动说明：*/));
        nodes["Text_describe1"].setText(row->s_AcDes);
        nodes["Image_detailsbg"].setPicture({"res/icon/Daily/daily_", row->Background, ".png"});

        std::vector<item::Award> rewards;
        for (size_t i = 0; i < row->u_Reward.size(); i++) rewards.push_back({.configid = row->u_Reward[i], .count = 1});
        showRewards(nodes["ListView_list"], std::move(rewards), [](Node& cell, const item::Award&, int) {
            if (Node* count = cell.find("Text_num")) count->setVisible(false);
        });
    }
};
SCREEN(UIDailyDetails)
SAMPLE(UIDailyDetails, {{"_type", 6}})
