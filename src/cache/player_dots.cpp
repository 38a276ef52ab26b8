#include "cache/ActivityCache.h"
#include "cache/ArenaHighCache.h"
#include "cache/ItemCache.h"
#include "cache/PlayerCache.h"
#include "cache/ShopCache.h"
#include "frame/frame.h"
#include "tables/campaign.h"
#include "tables/competition.h"
#include "tables/local_data.h"
#include "tables/player.h"
#include "tables/source.h"
#include "tables/summon.h"

#define DOT(question) ANSWER(PlayerCache, question)
DOT(reddotFastfree)
DOT(reddotTowerSweep)
DOT(reddotPalnPassindex)
DOT(reddotPlanPass)
DOT(reddotMainTower)
DOT(reddotTowerMain)
DOT(reddotArenaMain)
DOT(reddotCallNormal)
DOT(reddotCallSenior)
DOT(reddotCallBoxrate)
DOT(reddotCallHome)
DOT(reddotEquipMelting)
DOT(reddotMainCity)

bool PlayerState::reddotFastfree() const { return g_player.fast_free_count == 0; }
bool PlayerState::reddotTowerSweep() const { return g_player.tower_process > 0 && g_player.tower_curr_count > 0; }
bool PlayerState::reddotPalnPassindex(const Value& step) const {
    for (const player::Plan& plan : g_player.planlist)
        if (plan.tid == step["tid"].toInt() && step["index"].toInt() > plan.rewardindex &&
            step["val"].toInt() <= plan.val)
            return true;
    return false;
}
bool PlayerState::reddotPlanPass(const Value& wanted) const {
    const int64_t tid = wanted["tid"].toInt();
    for (const player::Plan& plan : g_player.planlist) {
        if (plan.tid != tid) continue;
        int64_t index = plan.rewardindex;
        while (const auto step = getStageClearData(tid, ++index))
            if (step->Param <= plan.val) return true;
    }
    return false;
}
bool PlayerState::reddotMainTower(const Value& plan) const { return reddotTowerSweep() || reddotPlanPass(plan); }
bool PlayerState::reddotTowerMain(const Value& plan) const {
    return reddotMainTower(plan) || ask("TowerPurgatoryCache.reddotPurTower").toBool();
}

bool PlayerState::reddotArenaMain() const {
    return ArenaCache->freeChallenges() > 0 || ArenaCache->attacked() || anyClaimable(ArenaCache->boxes()) ||
           ArenaHighCache->guessRed();
}

static bool isFree(int64_t last, int64_t kind) { return last + g_tab<TAB_WildCatch>(kind)->FreeGive < g_server_time; }
bool PlayerState::reddotCallNormal() const { return isFree(g_player.normal_free_time, 1); }
bool PlayerState::reddotCallSenior() const {
    constexpr int64_t CARD = 1003;
    return isFree(g_player.senior_free_time, 5) || ItemCache->getItemCount(CARD) >= 10;
}
bool PlayerState::reddotCallBoxrate() const {
    RedDot box;
    box.screen = "UICall", box.widget = "Button_box";
    if (g_player.vipLv < globalValue(10112) && box.seenThisLogin()) return false;
    return g_player.catch_score >= globalValue(359);
}
bool PlayerState::reddotCallHome() const {
    return reddotCallNormal() || reddotCallSenior() || reddotCallBoxrate() ||
           ActivityCache->reddotActivityidExtraCall();
}
bool PlayerState::reddotEquipMelting() const { return g_player.smelt >= globalValue(10022); }

// The city's own buildings, each once it is open.
bool PlayerState::reddotMainCity() const {
    const Value tower = {{"tid", 2}};
    const auto open = [](int64_t row) { return g_player.lv >= g_tab<TAB_OpenShow>(row)->u_OpenParms[0]; };
    return (open(20) && reddotTowerMain(tower)) || (open(15) && reddotArenaMain()) ||
           (open(24) && ActivityCache->reddotLuckyHome()) || (open(14) && ShopCache->reddotShopFree()) ||
           (open(13) && ShopCache->reddotFirstLogin()) || (open(16) && reddotCallHome()) ||
           (open(22) && reddotEquipMelting()) || (open(23) && ask("HeartenCache.reddotSupportMain").toBool()) ||
           (open(25) && ask("ResonanceCache.reddotGirdMatrial").toBool());
}
