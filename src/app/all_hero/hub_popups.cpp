// What the hub of the all-hero arena opens beside its fights: a tier's hall, the day's tasks and all rewards.
#include "app/all_hero/all_hero.h"
#include "kit/amount.h"
#include "kit/goals.h"
#include "kit/items.h"
#include "kit/rewards.h"
#include "kit/tabs.h"

using namespace competition;

// The players of the tier that was asked for last.
class UIAllHeroLevel : public UIBase {
    void onInit() override {
        const CompetitionState& state = *CompetitionCache;
        const auto tier = g_tab<TAB_NationalArena>(state.myScoreInfo.rank);
        drawTier(nodes["Image_level_item"], nodes["Text_9"], state.myScoreInfo.rank);
        nodes["Image_icon"].setPicture(scorePicture());
        nodes["Image_people"].setPicture(arenaPicture("chair_", tier->ShowBox));
        nodes["Text_num_1"].setText(state.myScoreInfo.num);
        nodes["Text_num_2"].setText(scoreRange(*tier));
        nodes["Image_no_list"].setVisible(state.rankList.empty());
        nodes["ListView_hall_main_item"].fill(state.rankList, [](Node& row, const RankData& player) {
            g_setPlayerIcon(row["Panel_hero"], player.actor.headid, player.actor.frameid, player.actor.lv);
            row["Text_name"].setText(nameWithZone(player.serverid, player.actor.name));
            row["Text_act_num"].setText(player.score);
            row["Image_2"].setPicture(scorePicture());
        });
    }
};
SCREEN(UIAllHeroLevel)

// The day's tasks. A claimed one keeps its place until the popup opens again.
class UIAllHeroReward : public UIBase {
    std::vector<Goal> tasks = byState(CompetitionCache->tasks());

    void onInit() override { drawUI(); }

    void drawUI() override {
        for (Goal& task : tasks) task.claimed = g_isFinishByIndex(CompetitionCache->daytaskmark, task.key);
        drawGoals(
            *this, tasks, [this](const Goal& task) { claim(task); }, nullptr, drawText);
    }

    static void drawText(Node& row, const Goal& task) {
        row["Text_chapter"].setText(task.text + progressNote(task.have, task.need));
    }

    void claim(const Goal& task) {
        submit(MSG_COMPETITION_GETTASKREWARD_REQ{.pos = task.key},
               [this](const MSG_COMPETITION_GETTASKREWARD_RESP& answer) {
                   g_award(answer.award);
                   drawUI();
               });
    }
};
SCREEN(UIAllHeroReward)

// The contents of the tiers' boxes, and the season's rewards, which depend on the player's standing in percent.
class UIAllHeroRewardList : public UIBase {
    Tabs tabs{nodes, [this](int64_t page) { drawPage(page); }};

    void onInit() override {
        submit(MSG_COMPETITION_PERCENTAGE_REQ{}, [this] { drawOwnBand(); });
        nodes["Text_your_level"].setText(g_tab<TAB_NationalArena>(CompetitionCache->getMyRank())->s_Name);
        tabs.select(1);
    }

    static Words labelOf(const TAB_NationalReward& band) {
        const int64_t low = band.u_Exceed[0], high = band.u_Exceed[1];
        return low == 1 ? Words{high, "%"} : Words{low, "%~", high, "%"};
    }

    void drawOwnBand() {
        const auto band = bandOfPercentage(CompetitionCache->percentage);
        nodes["Text_num_1"].setText(band ? labelOf(*band) : Words(g_getStrById(624 /*未上榜*/)));
        showRewards(nodes["ListView_mine_reward"], dropRewards(band->ExceedDropid));
    }

    void drawPage(int64_t page) {
        Node& tiers = nodes["Panel_first_reward"].setVisible(page == 1);
        Node& bands = nodes["Panel_last_reward"].setVisible(page == 2);
        if (page == 1)
            tiers["ListView_first"].fill(g_tabSrc<TAB_NationalArena>([](auto& row) { return row.RankDropid != 0; }),
                                         drawTierRow);
        else
            bands["ListView_first"].fill(g_tabSrc<TAB_NationalReward>([](auto&) { return true; }), drawBandRow);
    }

    static void drawTierRow(Node& row, const TAB_NationalArena* tier) {
        drawTier(row["Image_icon"], row["Text_4"], tier->id);
        showRewards(row["ListView_reward"], dropRewards(tier->RankDropid));
    }

    static void drawBandRow(Node& row, const TAB_NationalReward* band) {
        row["Text_4"].setText(labelOf(*band));
        showRewards(row["ListView_reward"], dropRewards(band->ExceedDropid));
    }
};
SCREEN(UIAllHeroRewardList)
