#include "cache/MissionCache.h"
#include "frame/frame.h"
#include "kit/effect.h"
#include "kit/goals.h"
#include "kit/items.h"
#include "kit/jump.h"
#include "kit/openers.h"
#include "kit/rewards.h"
#include "kit/stand.h"
#include "tables/campaign.h"

// The tasks that open the reinforcement's slot of all line-ups.
class UIHelpTask : public UIBase {
    void onInit() override {
        constexpr int64_t PEDESTAL = 160, SILHOUETTE = 100000;
        loopEffect(nodes["Panel_effect"], PEDESTAL, "black").setScale(.45f);
        standBody(nodes["Panel_model"], SILHOUETTE, .24f).setGrey(true);
        const Action hover =
            sequence({eased(moveBy({0, 14}, 1.2), Ease::InOut), eased(moveBy({0, -14}, 1.2), Ease::InOut)});
        for (const char* panel : {"Panel_effect", "Panel_model"})
            nodes[panel].run(sequence({moveBy({0, -7}, .6), repeat(hover)}));
        nodes["Text_help_skill_des"].setText(g_getStrById(2384 /*完成全部任务，开启援军位…*/));
        on([this](const mission::MSG_MISSION_UPDATE_RESP& push) {
            if (push.mission.datatype == HelpMission) followTasks();
        });
        drawUI();
    }

    void drawUI() override {
        std::vector<Goal> goals;
        int64_t claimed = 0;
        for (const mission::Mission& task : MissionCache->helptask) {
            const auto row = g_tab<TAB_SupportTask>(task.configid);
            std::vector<item::Award> rewards = dropRewards(row->Dropid);
            if (rewards.size() > 1) rewards.resize(1);
            goals.push_back(
                {row->id, std::string(row->s_Des), task.progress, row->Progress, task.status == 1, rewards});
            claimed += task.status == 1;
        }
        nodes["Text_progress_num"].setText({claimed, "/", goals.size()});
        nodes["LoadingBar_progress"].setPercent(double(divided(100 * claimed, int64_t(goals.size()))));
        drawGoals(
            *this, std::move(goals), [this](const Goal& task) { claim(task); },
            [](const Goal& task) { goToPlace(g_tab<TAB_SupportTask>(task.key)->Jump); },
            [](Node& row, const Goal& task) { row["Button_get"].setDot(task.claimable()); });
    }

    void claim(const Goal& task) {
        submit(mission::MSG_MISSION_GET_REWARD_REQ{.configid = task.key, .datatype = HelpMission},
               [this](const mission::MSG_MISSION_GET_REWARD_RESP& answer) {
                   followTasks();
                   g_award(answer.award);
               });
    }

    void followTasks() {
        if (MissionCache->isRelieferOpen())
            unlock();
        else
            drawUI();
    }

    void unlock() {
        constexpr int64_t REINFORCEMENT = 113;
        close();
        showNewFeature(REINFORCEMENT);
    }
};
SCREEN(UIHelpTask)
