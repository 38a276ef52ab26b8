#include "app/activity/reminders.h"
#include "frame/frame.h"
#include "kit/hang.h"
#include "kit/jump.h"
#include "tables/city.h"
#include "tables/ladder.h"

// The contests that are live, each with its time and a way there. Opened with `active`, the ids of their reminders, and
// `pos`, the {y} on the screen above which the list stands.
class UICityTips : public UIBase {
    void onInit() override {
        std::vector<const TAB_MainReminder*> rows;
        for (const Value& id : _args["active"].items())
            if (const auto row = g_tab<TAB_MainReminder>(id.toInt())) rows.push_back(&*row);
        std::sort(rows.begin(), rows.end(), g_sort_table_min(&TAB_MainReminder::Sequence));
        nodes["ListView_btn"].fill(rows, [](Node& cell, const TAB_MainReminder* row) { drawRow(cell, *row); });
        drawUI();
    }

    void drawUI() override {
        constexpr float ABOVE = 45;
        hang(nodes["Panel_limit_show"], {_root.size().width, float(_args["pos"]["y"].toReal()) + ABOVE});
    }

    static void drawRow(Node& cell, const TAB_MainReminder& row) {
        const auto phase = g_tab<TAB_UnrealDistance>(row.id == WeeklyContest ? contestStates().stage : -1);
        cell["Image_limit_icon"].setPicture({"res/icon/Item/item_", row.Icon, ".png"});
        cell["Text_limit_activity_name"].setText({row.s_Name, phase->s_StartTText});
        cell["Button_btn"].onTap([&row] { goToPlace(row.JumpId); });
        const auto drawTime = [&cell, id = row.id] {
            if (const auto time = reminderTime(id, contestStates())) {
                cell["Text_des"].setText(time->state);
                cell["Text_limit_time"].setText(time->left);
            }
        };
        drawTime();
        cell.stopAll();
        cell.every(.25, drawTime);
    }
};
SCREEN(UICityTips)
SAMPLE(UICityTips, {{"active", Value::list({7001, 5001, 13003, 11001})}, {"pos", {{"y", 1000}}}})
