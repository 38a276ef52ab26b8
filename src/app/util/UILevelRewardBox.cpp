#include "cache/PlayerCache.h"
#include "frame/frame.h"
#include "kit/rewards.h"
#include "tables/campaign.h"

// What the next stage of the campaign gives: once for its first victory, and all the time while the heroes are idle.
class UILevelRewardBox : public UIBase {
    void onInit() override {
        const TAB_Level& stage = nextStage(g_player.hangup_chapter, g_player.levelid);
        nodes["Text_name"].setText(g_tab<TAB_Chapter>(stage.ChapterId)->s_Name);
        showRewards(nodes["ListView_reward_1"], dropRewards(stage.FirstClearReward));
        showRewards(nodes["ListView_reward_2"], dropRewards(stage.HangUpReward));
    }
    // The first one of the chapter that is not cleared, or its last.
    static const TAB_Level& nextStage(int64_t chapter, int64_t cleared) {
        const TAB_Level* next = &*g_tab<TAB_Level>(-1);
        for (const TAB_Level& stage : g_tabSrc<TAB_Level>())
            if (stage.ChapterId == chapter && next->id <= cleared) next = &stage;
        return *next;
    }
};
SCREEN(UILevelRewardBox)
