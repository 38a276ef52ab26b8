// What goals, places and tiers of the supreme competition earn.
#include "kit/rewards.h"

#include "app/supreme/tiers.h"
#include "frame/frame.h"
#include "kit/bands.h"
#include "kit/goals.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/tabs.h"
#include "tables/competition.h"

using namespace topcompetition;

// The achievements of the peak, by wins and by place.
class UISupremeReward : public UIBase {
    void onInit() override {
        nodes["Button_des"].onTap([] { g_openRule(83 /*巅峰成就*/); });
        drawUI();
    }

    void drawUI() override {
        const Claim claim = [this](const Goal& goal) {
            submit(MSG_TOPCOMPETITION_ACHREWARD_REQ{.type = goal.key / Supreme::GOALS_OF_TYPE,
                                                    .pos = goal.key % Supreme::GOALS_OF_TYPE},
                   [this](const MSG_TOPCOMPETITION_ACHREWARD_RESP& answer) {
                       g_award(answer.award);
                       drawUI();
                   });
        };
        drawGoals(*this, byState(TopCompetitionCache->achievements()), claim, claim);
    }
};
SCREEN(UISupremeReward)

// What the places earn, with the player's own on the peak (`top` 1) or in the finals (2).
class UISupremeFinalReward : public UIBase {
    const bool ofFinals = _args["top"].toInt() == 2;

    void onInit() override {
        nodes["Text_mine_num"].setText(g_getStrById(ofFinals ? 3132 /*决赛名次：%s*/ : 3047 /*巅峰排名：%s*/, {""}));
        drawOn<MSG_TOPCOMPETITION_FINAL_RANK_RESP>();
        if (ofFinals) send(MSG_TOPCOMPETITION_FINAL_RANK_REQ{});
        drawUI();
    }

    int64_t ownPlace() const {
        if (!ofFinals) return TopCompetitionCache->_myrank;
        for (const Ranked& row : TopCompetitionCache->final.ranks)
            if (isMe(row.who)) return row.place;
        return 0;
    }

    void drawUI() override {
        std::vector<Band> bands;
        for (const TAB_StageFinReward& row : g_tabSrc<TAB_StageFinReward>())
            if (row.isForPlace()) bands.push_back({row.u_Range[0], row.u_Range[1], rewardsOfPairs(row.u_Reward)});
        drawBands(*this, bands, ownPlace());
    }
};
SCREEN(UISupremeFinalReward)
LAYOUT(UISupremeRankReward, "UISupremeFinalReward")
SCREEN_AS(UISupremeFinalReward, "UISupremeRankReward")

// What each tier gives when it is first reached, and at the season's end.
class UISupremeRewardList : public UIBase {
    Tabs tabs{nodes, [this](int64_t) { drawUI(); }};

    void onInit() override { tabs.select(1); }

    void drawUI() override {
        const bool first = tabs.page() == 1;
        nodes["Text_tips_1"].setText(
            g_getStrById(first ? 2928 /*首次达到段位时可领取*/ : 2929 /*赛季结束时按段位发放*/));
        nodes["Text_tips_2"].setText(g_getStrById(2871 /*当前段位：%s*/, {tierName(TopCompetitionCache->currank)}));
        std::vector<int64_t> tiers;
        for (const TAB_Stage& tier : g_tabSrc<TAB_Stage>())
            if (!first || tier.FirstReward) tiers.insert(tiers.begin(), tier.id);
        nodes["ListView_first"].fill(tiers, [first](Node& row, int64_t id) {
            const auto tier = g_tab<TAB_Stage>(id);
            drawTier(row, id);
            showRewards(row["ListView_reward"], dropRewards(first ? tier->FirstReward : tier->StageReward));
        });
    }
};
SCREEN(UISupremeRewardList)
