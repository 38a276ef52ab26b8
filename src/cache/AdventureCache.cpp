#include "cache/AdventureCache.h"

#include "cache/ActivityCache.h"
#include "cache/ArenaCache.h"
#include "cache/InstanceCache.h"
#include "cache/PlanewarCache.h"
#include "cache/TrialCache.h"
#include "cache/player.h"
#include "frame/game_user_default.h"
#include "platform/words.h"
#include "tables/adventure.h"

Module<AdventureState> AdventureCache;

AdventureState::AdventureState() {
    on([this](const temple::MSG_TEMPLE_OPEN_RESP& answer) { bosslist = answer.bosslist; });
}

bool AdventureState::holdsSeat() const {
    return std::any_of(bosslist.begin(), bosslist.end(),
                       [](const temple::Seat& seat) { return seat.info.id && seat.info.id == g_player.id; });
}

bool AdventureState::reddotMainHome() const {
    for (const TAB_Adventure& mode : g_tabSrc<TAB_Adventure>())
        if (g_player.lv >= mode.OpenLv && reddotHallRow(mode.id)) return true;
    return false;
}

bool AdventureState::reddotHallRow(int64_t position) const {
    switch (position) {
        case 1:
            return InstanceCache->reddotAdvDaily();
        case 2:
            return TrialCache->reddotAdvTrial();
        case 3:
            return PlanewarCache->reddotAdvChampion();
        case 4:
            return reddotAdvTemple();
        default:
            return false;
    }
}

// The device's key for the arena tier (top 10, 20 or 50) that the player's rank is in. "" if he is in none.
static std::string arenaTierKey() {
    const int64_t rank = ArenaCache->myRank;
    for (const int64_t tier : {10, 20, 50})
        if (rank > 0 && rank <= tier) return Words{"UIAdventure_Panel_Tran_44_", tier, "_", g_player.id}.text;
    return "";
}

bool AdventureState::reddotAdvTemple() const {
    if (const std::string key = arenaTierKey(); !key.empty() && GameUserDefault::getString(key).empty()) return true;
    return !holdsSeat() && !markerOf("UIAdventure", "Panel_Tran_4", "4").seenThisLogin();
}

void AdventureState::markArenaTierSeen() const {
    if (const std::string key = arenaTierKey(); !key.empty()) GameUserDefault::setString(key, "true");
    PushManager::push();
}
