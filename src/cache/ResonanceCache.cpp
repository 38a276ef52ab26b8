#include "cache/ResonanceCache.h"

#include <algorithm>

#include "cache/ItemCache.h"
#include "cache/town_dots.h"
#include "frame/time.h"
#include "tables/hero.h"

Module<ResonanceState> ResonanceCache;
static const TownDot townDot("Button_resonance", [] { return ResonanceCache->reddotGirdMatrial(); });

ResonanceState::ResonanceState() {
    on([this](const resonate::MSG_RESONATE_INIT_RESP& answer) {
        hero = answer.hero;
        resonate.clear();
        for (const auto& grid : answer.resonate)
            if (grid.configid > 0) resonate[grid.configid] = grid;
    });
    on([this](const resonate::MSG_RESONATE_UPDATE_RESP& push) {
        if (push.resonate.configid > 0) resonate[push.resonate.configid] = push.resonate;
    });
}

const resonate::Grid* ResonanceState::isResonateHero(int64_t heroid) const {
    for (const auto& [number, grid] : resonate)
        if (heroid != 0 && grid.heroid == heroid) return &grid;
    return nullptr;
}

int64_t ResonanceState::coolsFor(const resonate::Grid& grid) {
    if (grid.cooldown <= 0) return 0;
    return std::max<int64_t>(0, grid.cooldown + g_tab<TAB_Resonance>(grid.configid)->ColdDown * 60 - g_server_time);
}

bool ResonanceState::isOpend() const { return unlocked() > 1 || (unlocked() == 1 && resonate.at(1).heroid != 0); }

bool ResonanceState::reddotGirdMatrial() const {
    const List key = g_tab<TAB_Resonance>(unlocked() + 1)->u_ClearKey;
    return key.size() > 1 && ItemCache->getItemCount(key[0]) >= key[1];
}
