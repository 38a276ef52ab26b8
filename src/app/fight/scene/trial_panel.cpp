#include "app/fight/scene/trial_panel.h"

#include "cache/player.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "tables/adventure.h"
#include "tables/campaign.h"
#include "tables/drop.h"
#include "tables/local_data.h"
#include "tables/skill.h"

static void drawPiledUp(Node& layout, const infinitetrial::Track& track) {
    const int64_t settled = track.rewardchapterid ? track.rewardchapterid : track.initchapterid - 1;
    const int64_t cleared = track.curchapterid - 1;
    layout["Panel_reward_tips"].setVisible(cleared <= settled);
    layout["Panel_adv_reward"].setVisible(cleared > settled);
    layout["Text_reward_tips"].setText(g_getStrById(617, {settled + 1 - cleared, settled}));

    std::map<int64_t, int64_t> totals;
    for (const TAB_EndlessLevel& row : g_tabSrc<TAB_EndlessLevel>())
        if (row.Type == track.ctype && row.Level > settled && row.Level <= cleared)
            for (const TAB_Drop* drop : dropRows(row.EveryDayReward)) totals[drop->DropItemID] += drop->MaxDropNum;
    auto total = totals.begin();
    for (int slot = 1; slot <= 3; slot++) {
        Node& icon = layout[{"Image_item_icon_", slot}].setVisible(total != totals.end());
        Node& count = layout[{"Image_item_num_", slot}].setVisible(total != totals.end());
        if (total == totals.end()) continue;
        icon.setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(total->first)->Icon, ".png"});
        count.setText(g_getBigNumString(total++->second));
    }
}
static void drawPassReward(Node& layout, const infinitetrial::Track& track) {
    const player::Plan plan = trialPlan(track.ctype);
    const auto steps = g_tabSrc<TAB_StageClear>(
        [&](const TAB_StageClear& row) { return row.Type == plan.tid && row.RewardIndex > plan.rewardindex; });
    layout["Panel_gift_time"].setVisible(!steps.empty());
    if (steps.empty()) return;

    const TAB_StageClear& step = *steps[0];
    const bool reached = plan.val >= step.Param;
    layout["Text_get"].setText(reached ? g_getStrById(138) : g_getStrById(2182, {std::max<int64_t>(step.Param, 0)}));
    layout["Panel_get_effect"].clear();
    if (reached) loopEffect(layout["Panel_get_effect"], 26).setScale(.79f);
    Node& slot = layout["Panel_item"];
    showIcon(slot, itemIcon(step.u_Reward[0][0], int64_t(step.u_Reward[0][1])));
    slot.onTap([reached, plan] {
        if (reached) g_submit(player::MSG_PLAYER_GETREWARD_REQ{plan.tid, plan.rewardindex + 1});
    });
}

void countAdventureReward(Node& layout, const infinitetrial::Track& track, int64_t level) {
    layout["Panel_adv_buff"].setVisible(true);
    layout["Text_adv_level"].setText(g_getStrById(614, {level}));
    const auto skill = g_tab<TAB_Skill>(TrialRun->skill());
    layout["Text_adv_buff"].setText({g_getStrById(615), skill ? std::string(skill->s_Name) : g_getStrById(517)});
    drawPiledUp(layout, track);
    drawPassReward(layout, track);
}
