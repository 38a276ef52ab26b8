#include "app/towers/target_popup.h"
#include "cache/TowerPurgatoryCache.h"
#include "frame/frame.h"
#include "frame/gains.h"
#include "kit/amount.h"
#include "kit/rewards.h"
#include "tables/global_value.h"
#include "tables/tower.h"

// The purgatory tower's targets: totals of stars, which are claimed in any order.
class UITowerPurTarget : public TargetPopup {
public:
    UITowerPurTarget()
        : TargetPopup(
              {.rule = 55 /*炼狱之塔*/, .pack = PURGATORY_PASS, .freeBanner = 1, .passBanner = 2, .unlocked = 5}) {}

private:
    void onInit() override {
        drawOn<tower::MSG_TOWER_PURGATORY_TASKOPEN_RESP>();
        TargetPopup::onInit();
    }

    // Added to a row's place in the table: claimable targets come first, claimed ones last.
    int64_t delayOf(Tab tab, const Goal& goal) const {
        if (!goal.reached() || (tab == Pass && !hasPass())) return 50;
        return goal.claimed ? 10000 : 10;
    }

    std::vector<Goal> goals(Tab tab) const override {
        const int64_t stars = TowerPurgatoryCache->allStar;
        std::multimap<int64_t, Goal> ordered;
        int64_t place = 0;
        for (const TAB_PurgatoryPrice& row : g_tabSrc<TAB_PurgatoryPrice>()) {
            place++;
            if (row.Type != tab) continue;
            const std::string text = g_getStrById(1923 /*获得%s星*/, {row.Star}) + progressNote(stars, row.Star);
            const bool claimed = TowerPurgatoryCache->isClaimed(tab, row.Index);
            const Goal goal{row.Index, text, stars, row.Star, claimed, dropRewards(row.DropId)};
            ordered.emplace(place + delayOf(tab, goal), goal);
        }
        std::vector<Goal> all;
        for (auto& [key, goal] : ordered) all.push_back(std::move(goal));
        return all;
    }

    std::string progress() const override {
        return Words{g_getStrById(1922 /*当前星数：*/), TowerPurgatoryCache->allStar}.text;
    }

    bool hasPass() const override { return TowerPurgatoryCache->activation != 0; }

    bool mayOpenPass() const override {
        const int64_t stars = globalValue(PURGATORY_GOALS_2_STARS);
        if (TowerPurgatoryCache->allStar < stars) g_showTipsById(1935 /*累计%s星后开启*/, {stars});
        return TowerPurgatoryCache->allStar >= stars;
    }

    bool hasClaimable(Tab tab) const override { return TowerPurgatoryCache->reddotPriceType(tab); }

    void claim(Tab tab, const Goal& goal) override {
        g_submit(tower::MSG_TOWER_PURGATORY_GETTASK_REQ{.type = tab, .index = goal.key},
                 [](const tower::MSG_TOWER_PURGATORY_GETTASK_RESP& answer) { g_award(answer.award); });
    }

    void pay() const override { g_openDlgWithName("UITowerPurKing"); }
};
SCREEN(UITowerPurTarget)
