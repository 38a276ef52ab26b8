#include "app/towers/floors.h"
#include "app/towers/target_popup.h"
#include "cache/RechargeCache.h"
#include "cache/TowerPurgatoryCache.h"
#include "frame/frame.h"
#include "kit/offer.h"
#include "kit/rewards.h"
#include "tables/campaign.h"
#include "tables/drop.h"
#include "tables/tower.h"

// Sells a tower's reward pass: that of the climb tower with `_type`, else that of the purgatory tower.
class UITowerPurKing : public UIBase {
    const bool climb = bool(_args["_type"]);

    void onInit() override {
        if (climb) dressForClimbTower();
        showRewards(nodes["ListView_list"], unlockedRewards());
        drawOn<player::MSG_PLAYER_PLAN_RESP, tower::MSG_TOWER_PURGATORY_TASKOPEN_RESP>();
        drawUI();
    }

    void dressForClimbTower() {
        nodes["Text_tip_1"].setText(g_getStrById(2249 /*解锁后可领取全部至尊奖励*/));
        nodes["Text_tip_2"].setText(g_getStrById(2250 /*购买后立即获得*/));
        nodes["Image_135"].setPicture(passPicture(8));
        nodes["Image_unlock"].setPicture(passPicture(9));
        nodes["Image_reword_bg"].setPicture(passPicture(10));
    }

    void drawUI() override {
        const std::vector<GiftPack> packs = RechargeCache->packsOf(climb ? CLIMB_PASS : PURGATORY_PASS);
        const GiftPack pack = packs.empty() ? GiftPack() : packs.front();
        showRewards(nodes["ListView_allow"], awardsOf(pack.award));
        drawOffer(nodes["Button_unlock"], nodes["Text_unlock"], offerOf(pack));
        if (packs.empty()) nodes["Text_unlock"].setText(g_getStrById(1924 /*暂无*/));

        const bool bought = climb ? planOf(CLIMB_PASS_PLAN).activation == 1 : TowerPurgatoryCache->activation != 0;
        nodes["Button_unlock"].setVisible(!bought);
        nodes["Image_sell"].setVisible(bought);
    }

    static void merge(std::vector<item::Award>& all, const std::vector<List::Pair>& more) {
        for (const List::Pair& one : more) {
            const auto same = [&](const item::Award& award) { return award.configid == one.id; };
            if (const auto known = std::find_if(all.begin(), all.end(), same); known != all.end())
                known->count += one.count;
            else
                all.push_back({.configid = one.id, .count = one.count});
        }
    }

    std::vector<item::Award> unlockedRewards() const {
        std::vector<item::Award> all;
        if (climb) {
            for (const TAB_StageClear& step : g_tabSrc<TAB_StageClear>())
                if (step.Type == CLIMB_PASS_PLAN) merge(all, step.u_Reward.pairs());
        } else {
            for (const TAB_PurgatoryPrice& row : g_tabSrc<TAB_PurgatoryPrice>())
                if (row.Type == TowerPurgatoryState::PASS) merge(all, g_getRewardByDropId(row.DropId));
        }
        return all;
    }
};
SCREEN(UITowerPurKing)
