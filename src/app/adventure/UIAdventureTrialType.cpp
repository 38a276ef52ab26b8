#include "cache/TrialCache.h"
#include "frame/frame.h"
#include "kit/countdown.h"

// Which camp track of the trial opens next, and when.
class UIAdventureTrialType : public UIBase {
    void onInit() override {
        const TrialState::Trial& trial = TrialCache->openData;
        nodes["Button_sure"].onTap([this] { closeUI(); });
        nodes["Image_27"].setPicture({"res/icon/UIAdventureTrial/adventuretrial_", trial.nexttype, ".png"});
        countdown(nodes["Text_open_time"], trial.nexttypetime, {.text = 850 /*%s后切换试炼*/});
    }
};
SCREEN(UIAdventureTrialType)
