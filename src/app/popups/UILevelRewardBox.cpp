#include "cache/ChapterCache.h"
#include "frame/frame.h"
#include "kit/rewards.h"
#include "tables/campaign.h"

// What the next stage of the campaign gives: once for its first victory, and all the time while the heroes are idle.
class UILevelRewardBox : public UIBase {
    void onInit() override {
        const TAB_Level& stage = *g_tab<TAB_Level>(ChapterCache->nowLevel);
        nodes["Text_name"].setText(g_tab<TAB_Chapter>(stage.ChapterId)->s_Name);
        showRewards(nodes["ListView_reward_1"], dropRewards(stage.FirstClearReward));
        showRewards(nodes["ListView_reward_2"], dropRewards(stage.HangUpReward));
    }
};
SCREEN(UILevelRewardBox)
