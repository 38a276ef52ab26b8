#include "cache/TrialCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/result.h"

// What a run of the trial has earned: `award`, and the `notes` of its last battle.
class UIAdventureTrialEnd : public ResultScreen {
    void onInit() override {
        const infinitetrial::Track& track = TrialCache->currentTrack();
        end.fight_des = g_getStrById(179 /*%s*/, {g_getStrById(647 /*界限挑战*/)});
        end.leftName = g_player.name;
        end.rightName = levelName(track.ctype, track.curchapterid);
        drawResult({.closesItself = true, .banner = Banner::Neutral});
    }

    void leave() override {
        close();
        g_openDlgWithName("UIAdventureTrial", DlgManager::_ui);
    }

    void timeUp() override { leave(); }
};
SAMPLE(UIAdventureTrialEnd, {{"award", Value::list({{{"configid", HERO_EXP}, {"count", 12400}},
                                                    {{"configid", SENIOR_SCROLL}, {"count", 2}}})}})
SCREEN(UIAdventureTrialEnd)
KIND(UIAdventureTrialEnd, Result)
