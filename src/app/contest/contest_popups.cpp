// The contest's achievements, strategy page, shop and reminder.
#include "cache/ContestCache.h"
#include "cache/MissionCache.h"
#include "frame/frame.h"
#include "kit/goals.h"
#include "kit/goods.h"
#include "kit/items.h"
#include "kit/rewards.h"
#include "kit/tabs.h"
#include "kit/tournament_notices.h"
#include "tables/ladder.h"
#include "tables/shop.h"

// The achievements: the player's own and his server's.
class UIContestAchieve : public UIBase {
    Tabs tabs{nodes, [this](int64_t) {
                  drawUI();
                  nodes["ListView_journal"].scrollTo(0);
              }};

    void onInit() override {
        addReddot(nodes["Button_warjournal"], [] { return ContestCache->personPush(); }, {.dx = -8, .dy = -8});
        addReddot(nodes["Button_myjournal"], [] { return ContestCache->teamPush(); }, {.dx = -8, .dy = -8});
        drawOn<mission::MSG_MISSION_UPDATE_RESP, mission::MSG_MISSION_GET_LIST_RESP>();
        tabs.select(ContestState::Personal);
    }

    void drawUI() override {
        std::vector<Goal> goals = ContestCache->achievements(ContestState::Group(tabs.page()));
        for (Goal& goal : goals) goal.rewards = dropRewards(g_tab<TAB_UnrealAchievement>(goal.key)->Dropid);
        const Claim claim = [this](const Goal& goal) {
            submit(mission::MSG_MISSION_GET_REWARD_REQ{.configid = goal.key, .datatype = ContestMission},
                   [this](const mission::MSG_MISSION_GET_REWARD_RESP& answer) {
                       g_award(answer.award);
                       drawUI();
                   });
        };
        drawGoals(*this, byState(std::move(goals)), claim, claim);
    }
};
SCREEN(UIContestAchieve)

class UIContestStrategy : public UIBase {};
SCREEN(UIContestStrategy)

SCREEN_AS(ShopScreen, "UIContestShop", CONTEST_SHOP)

LAYOUT(UIContestTip, "UIArenaHighTips")
SCREEN_AS(TournamentReminder, "UIContestTip", 11001)
