#include "app/towers/floors.h"
#include "app/towers/target_popup.h"
#include "cache/PlayerCache.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/items.h"
#include "tables/campaign.h"
#include "tables/global_value.h"

// The climb tower's targets: the steps of two plans, which are claimed in order.
class UITowerTarget : public TargetPopup {
public:
    UITowerTarget()
        : TargetPopup({.rule = 68 /*无限之塔*/, .pack = CLIMB_PASS, .freeBanner = 6, .passBanner = 7, .unlocked = 10}) {
    }

private:
    static int64_t tidOf(Tab tab) { return tab == Free ? CLIMB_PLAN : CLIMB_PASS_PLAN; }

    void onInit() override {
        nodes["Image_3"].setVisible(false);
        nodes.role("climb")->setVisible(true);
        nodes["Image_unlock"].setPicture(passPicture(9));
        nodes["Text_exp"].setText(g_getStrById(2243 /*通关奖励*/));
        nodes["Text_king"].setText(g_getStrById(2244 /*至尊奖励*/));
        nodes["Text_unlock"].setText(g_getStrById(2246 /*解锁至尊奖励*/));
        drawOn<player::MSG_PLAYER_PLAN_RESP, player::MSG_PLAYER_PLANUPDATE_RESP>();
        TargetPopup::onInit();
    }

    std::vector<Goal> goals(Tab tab) const override {
        const player::Plan plan = planOf(tidOf(tab));
        const int64_t floor = g_player.tower_process;
        std::vector<Goal> all;
        for (const TAB_StageClear& step : g_tabSrc<TAB_StageClear>()) {
            if (step.Type != tidOf(tab)) continue;
            Goal goal{step.RewardIndex, "", plan.val, step.Param, step.RewardIndex <= plan.rewardindex};
            goal.text = tab == Free ? g_getStrById(385 /*通关%s层（%s/%s）*/,
                                                   {step.Param, std::min(floor, step.Param), step.Param})
                                    : Words{step.s_Description, progressNote(floor, step.Param)}.text;
            for (const List::Pair& one : step.u_Reward.pairs())
                goal.rewards.push_back({.configid = one.id, .count = one.count});
            all.push_back(std::move(goal));
        }
        std::stable_sort(all.begin(), all.end(), [](const Goal& a, const Goal& b) {
            return std::tie(a.claimed, a.need) < std::tie(b.claimed, b.need);
        });
        return all;
    }

    std::string progress() const override { return g_getStrById(2247 /*当前层数：%s*/, {g_player.tower_process}); }
    bool hasPass() const override { return planOf(CLIMB_PASS_PLAN).activation != 0; }

    bool mayOpenPass() const override {
        const int64_t floor = globalValue(TOWER_GOALS_2_FLOOR);
        if (g_player.tower_process <= floor) g_showTipsById(2002 /*无限之塔通关%s层后开启*/, {floor});
        return g_player.tower_process > floor;
    }

    bool hasClaimable(Tab tab) const override {
        return (tab == Free || hasPass()) && PlayerCache->reddotPlanPass(tidOf(tab));
    }

    bool dotsRows() const override { return true; }

    void claim(Tab tab, const Goal& step) override {
        const bool claimsFormer = g_isPending<player::MSG_PLAYER_GETREWARD_REQ>();
        if (!claimsFormer && step.key != planOf(tidOf(tab)).rewardindex + 1)
            return g_showTipsById(741 /*请按顺序领取*/);
        const auto claimed = [redraw = bound([this] { drawUI(); })](const player::MSG_PLAYER_GETREWARD_RESP& answer) {
            redraw();
            g_award(answer.award);
        };
        g_submit(player::MSG_PLAYER_GETREWARD_REQ{.tid = tidOf(tab), .rewardindex = step.key}, claimed);
    }

    void pay() const override { g_openDlgWithName("UITowerPurKing", DlgManager::_window, {{"_type", 1}}); }
};
LAYOUT(UITowerTarget, "UITowerPurTarget")
SCREEN(UITowerTarget)
