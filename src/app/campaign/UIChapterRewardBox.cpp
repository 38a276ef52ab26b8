#include "cache/player.h"
#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/goals.h"
#include "kit/items.h"
#include "kit/jump.h"
#include "kit/rewards.h"
#include "tables/campaign.h"

// The steps of a reward plan, claimed one after the other. Opened with `Type`, the plan.
class UIChapterRewardBox : public UIBase {
    enum : int64_t { STAGES = 1, FLOORS, SINGLE_STAGES };
    const int64_t type = _args["Type"].toInt();
    player::Plan plan;
    std::vector<Goal> steps;

    void onInit() override {
        findPlan();
        for (const TAB_StageClear& row : g_tabSrc<TAB_StageClear>()) {
            if (row.Type != type) continue;
            Goal& step = steps.emplace_back(Goal{row.RewardIndex, textOf(row.Param), plan.val, row.Param});
            for (const List::Pair& reward : row.u_Reward.pairs())
                step.rewards.push_back({.configid = reward.id, .count = reward.count});
        }
        drawUI();
    }

    void findPlan() {
        for (const player::Plan& held : g_player.planlist)
            if (held.tid == type) plan = held;
    }

    std::string textOf(int64_t need) const {
        if (type == FLOORS)
            return g_getStrById(385 /*通关%s层（%s/%s）*/, {need, std::min(g_player.tower_process, need), need});
        if (type != STAGES && type != SINGLE_STAGES) return "";
        return g_getStrById(type == STAGES ? 336 /*通关%s关*/ : 758 /*通关第%s关*/, {need}) +
               progressNote(g_player.levelid, need);
    }

    void drawUI() override {
        findPlan();
        for (Goal& step : steps) step.claimed = plan.rewardindex >= step.key;
        std::stable_partition(steps.begin(), steps.end(), [](const Goal& step) { return !step.claimed; });
        drawGoals(
            *this, steps, [this](const Goal& step) { claim(step); }, [this](const Goal&) { go(); }, drawRewards);
    }

    static void drawRewards(Node& row, const Goal& step) {
        row["Button_get"].setText(g_getStrById(126 /*领取*/)).setDot(step.claimable());
        row["Button_goto"].setText(g_getStrById(150 /*前往*/));
        showRewards(row["ListView_reward"], step.rewards, [](Node& cell, const item::Award& reward, int) {
            g_showItemTips(cell, {{"configid", reward.configid}, {"nogetway", true}});
        });
    }

    void claim(const Goal& step) {
        if (!isPending<player::MSG_PLAYER_GETREWARD_REQ>() && step.key != plan.rewardindex + 1)
            return g_showTipsById(741 /*请按顺序领取*/);
        submit(player::MSG_PLAYER_GETREWARD_REQ{.tid = type, .rewardindex = step.key},
               [this](const player::MSG_PLAYER_GETREWARD_RESP& answer) {
                   drawUI();
                   g_award(answer.award);
               });
    }

    void go() {
        if (g_manager->find("UIHookFunction"))
            closeUI();
        else
            g_openUIBySouceType(source::Campaign);
    }

    void closeUI() override {
        close();
        g_checkWeakGuideOver(name());
    }
};
SAMPLE(UIChapterRewardBox, {{"Type", 1}})
SCREEN(UIChapterRewardBox)
KIND(UIChapterRewardBox, OfScene)
