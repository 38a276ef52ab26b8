#include "app/guild/guild_widgets.h"
#include "kit/goals.h"
#include "kit/items.h"
#include "kit/popups.h"
#include "kit/tabs.h"
#include "tables/guild_war.h"

using namespace factionwar;

// The unclaimed achievements of the war: for the player's own wins, and for the guild's.
class UIGuildWarReward : public UIBase {
    enum : int64_t { Personal = 1, OfTheGuild };
    static constexpr RuleId RULE = 25 /*公会战成就*/;
    bool answered = false;
    Tabs tabs{nodes,
              [this](int64_t) {
                  drawUI();
                  nodes["ListView_reward"].scrollTo(0);
              },
              [this](int64_t) { return answered; }};

    void onInit() override {
        nodes["Button_details"].onTap([] { g_openRule(RULE); });
        for (const int64_t kind : {Personal, OfTheGuild})
            addReddot(tabs.button(kind), [kind] { return GuildCache->reddotWarAchieveType(kind); },
                      {.dx = -12, .dy = -10});
        on([this](const MSG_FACTIONWAR_ACHIEVEMENT_RESP&) {
            answered = true;
            tabs.select(std::max<int64_t>(tabs.page(), Personal));
        });
        submit(MSG_FACTIONWAR_ACHIEVEMENT_REQ{});
    }

    static std::vector<Goal> stepsOf(int64_t kind, const MSG_FACTIONWAR_ACHIEVEMENT_RESP& all) {
        std::vector<Goal> steps;
        for (const TAB_GuildWarAdv& row : g_tabSrc<TAB_GuildWarAdv>()) {
            const auto open = [&](const Achieve& one) {
                return one.atype == kind && one.rewardid == row.RewardIndex && one.status == 0;
            };
            if (row.Type != kind || std::none_of(all.achievelist.begin(), all.achievelist.end(), open)) continue;
            const int64_t wins = kind == Personal ? all.wincount : all.factionwincount;
            Goal& step = steps.emplace_back(Goal{row.RewardIndex, std::string(row.s_Description), wins, row.Param});
            for (const auto [item, count] : row.u_Reward.pairs())
                step.rewards.push_back({.configid = item, .count = count});
        }
        std::stable_sort(steps.begin(), steps.end(), g_sort_table_min(&Goal::need));
        return steps;
    }

    void drawUI() override {
        if (!answered || !GuildCache->warAchiveReader) return;
        const std::vector<Goal> steps = stepsOf(tabs.page(), *GuildCache->warAchiveReader);
        const auto label = [](Node& row, const Goal& step) {
            row["Text_receive"].setText(g_getStrById(step.reached() ? 138 /*可领取*/ : 691 /*未达成*/));
        };
        nodes["Image_no_list"].setVisible(steps.empty());
        drawGoals(
            *this, steps, [this](const Goal& step) { claim(step); }, nullptr, label);
    }

    void claim(const Goal& step) {
        submit(MSG_FACTIONWAR_GETACHIEVEMENT_REQ{.atype = tabs.page(), .rewardid = step.key},
               [this](const MSG_FACTIONWAR_GETACHIEVEMENT_RESP& answer) {
                   drawUI();
                   g_award(answer.award);
               });
    }
};
SCREEN(UIGuildWarReward)
KIND(UIGuildWarReward, OfGuild)
