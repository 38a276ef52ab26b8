#include "cache/MissionCache.h"
#include "frame/frame.h"
#include "kit/marquee.h"

// The banner of a task that has just been completed: `data` holds its `s_Name`. It leaves by itself; a tap on it opens
// the tasks screen on the page of its `datatype`.
class UIDailyComplete : public UIBase {
    const int64_t datatype = std::clamp<int64_t>(_args["datatype"].toInt(), DailyMission, AdvancedMission);
    const std::string task = _args["data"]["s_Name"].toText();
    bool followed = false;

    void onInit() override {
        _args.ignore("configid");
        needPlayUIAction = false;
        nodes["Text_complete"].setText(g_getStrById(datatype == DailyMission         ? 1604 /*日常任务完成*/
                                                    : datatype == AchievementMission ? 1605 /*成就达成*/
                                                                                     : 1606 /*荣誉达成*/));
        nodes["Image_28"].setPicture({"res/icon/UIOpenSystem/open_system_icon_", 6 + datatype, ".png"});
        nodes["Text_mission"].setText(task);
        for (const char* way : {"Button_go", "Panel_chick"}) nodes[way].onTap([this] { goTo(); });
        appear();
    }

    void appear() {
        if (isSummonShown()) {  // it could reveal a hero before his card is turned
            hide();
            return delayFunc([this] { appear(); }, .5);
        }
        show();
        play("open");
        delayFunc(
            [this] {
                if (!play("close")) onEvent("close");
            },
            1);
    }

    void onEvent(const std::string& event) override {
        if (event != "close") return;
        close();
        if (!followed) MissionCache->openDailyComplete(true);
    }

    void goTo() {
        followed = true;
        g_openDlgWithName("UIDaily", DlgManager::_border, {{"selectPage", datatype}});
        // Rewards that stayed open below the tasks would appear again with the next claim.
        if (UIBase* rewards = g_manager->find("UIReward")) rewards->closeUI();
    }
};
SCREEN(UIDailyComplete)
KIND(UIDailyComplete, Always)
SAMPLE(UIDailyComplete, {{"configid", 2}, {"datatype", 1}, {"data", {{"s_Name", "进行3次召唤"}}}})
