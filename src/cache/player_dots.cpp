#include "cache/ActivityCache.h"
#include "cache/ArenaHighCache.h"
#include "cache/HeartenCache.h"
#include "cache/ItemCache.h"
#include "cache/PlayerCache.h"
#include "cache/ResonanceCache.h"
#include "cache/ShopCache.h"
#include "cache/TowerPurgatoryCache.h"
#include "frame/frame.h"
#include "tables/campaign.h"
#include "tables/competition.h"
#include "tables/global_value.h"
#include "tables/local_data.h"
#include "tables/player.h"
#include "tables/source.h"
#include "tables/summon.h"

bool PlayerState::reddotFastfree() const { return g_player.fast_free_count == 0; }

bool PlayerState::reddotOpenedFunctions() const {
    const auto functions = g_tabSrc<TAB_OpenSystem>();
    return std::any_of(functions.begin(), functions.end(), [](const TAB_OpenSystem& one) {
        return one.GradeNum <= g_player.lv && !g_isFinishByIndex(g_player.funid, one.id);
    });
}

bool PlayerState::reddotTowerSweep() const { return g_player.tower_process > 0 && g_player.tower_curr_count > 0; }

bool PlayerState::reddotPlanPass(int64_t tid) const {
    for (const player::Plan& plan : g_player.planlist) {
        if (plan.tid != tid) continue;
        int64_t index = plan.rewardindex;
        while (const auto step = getStageClearData(tid, ++index))
            if (step->Param <= plan.val) return true;
    }
    return false;
}

bool PlayerState::reddotMainTower(int64_t tid) const { return reddotTowerSweep() || reddotPlanPass(tid); }

bool PlayerState::reddotTowerMain(int64_t tid) const {
    return reddotMainTower(tid) || TowerPurgatoryCache->reddotPurTower();
}

bool PlayerState::reddotArenaMain() const {
    return ArenaCache->freeChallenges() > 0 || ArenaCache->attacked() || anyClaimable(ArenaCache->boxes()) ||
           ArenaHighCache->guessRed();
}

static bool isFree(int64_t last, int64_t kind) { return last + g_tab<TAB_WildCatch>(kind)->FreeGive < g_server_time; }
bool PlayerState::reddotCallNormal() const { return isFree(g_player.normal_free_time, 1); }

bool PlayerState::reddotCallSenior() const {
    return isFree(g_player.senior_free_time, 5) || ItemCache->getItemCount(SENIOR_SCROLL) >= 10;
}

bool PlayerState::reddotCallBoxrate() const {
    RedDot box;
    box.screen = "UICall";
    box.widget = "Button_box";
    if (g_player.vipLv < globalValue(SUMMON_BOX_VIP) && box.seenThisLogin()) return false;
    return g_player.catch_score >= globalValue(SUMMON_BOX_POINTS);
}

bool PlayerState::reddotCallHome() const {
    return reddotCallNormal() || reddotCallSenior() || reddotCallBoxrate() ||
           ActivityCache->reddotActivityidExtraCall();
}

bool PlayerState::reddotEquipMelting() const { return g_player.smelt >= globalValue(SMELTING_BAR); }

// Whether any building of the city has a red dot. Buildings that are still locked don't count.
bool PlayerState::reddotMainCity() const {
    constexpr int64_t TOWER = 2;  // the tower's plan
    const auto open = [](TownBuilding row) { return g_player.lv >= g_tab<TAB_OpenShow>(row)->u_OpenParms[0]; };
    return (open(TOWER_BUILDING) && reddotTowerMain(TOWER)) || (open(ARENA_BUILDING) && reddotArenaMain()) ||
           (open(WHEEL_BUILDING) && ActivityCache->reddotLuckyHome()) ||
           (open(SHOP_BUILDING) && ShopCache->reddotShopFree()) ||
           (open(MALL_BUILDING) && ShopCache->reddotFirstLogin()) || (open(SUMMON_BUILDING) && reddotCallHome()) ||
           (open(WORKSHOP_BUILDING) && reddotEquipMelting()) ||
           (open(COMPANION_BUILDING) && HeartenCache->reddotSupportMain()) ||
           (open(RESONANCE_BUILDING) && ResonanceCache->reddotGirdMatrial());
}
