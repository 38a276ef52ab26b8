#include "cache/SacristyCache.h"

#include "cache/HeroCache.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/texts.h"

using namespace hallow;

Module<SacristyState> SacristyCache;

SacristyState::SacristyState() {
    on([this](const MSG_HALLOW_LIST_RESP& answer) { info = answer.hallow; });
    on([this](const MSG_HALLOW_OPEN_RESP& answer) { lockSacristy(answer.hallow); });
    on([this](const MSG_HALLOW_LEVEL_RESP& answer) { updateSacristy(answer.hallow); });
    on([this](const MSG_HALLOW_ADV_RESP& answer) { updateSacristy(answer.hallow); });
    on([this](const MSG_HALLOW_ADV_RESET_RESP& answer) { updateSacristy(answer.hallow); });
}

void SacristyState::lockSacristy(const Hallow& unlocked) {
    if (!find(unlocked.configid)) info.push_back(unlocked);
    updateSacristy(unlocked);
}

void SacristyState::updateSacristy(const Hallow& now) {
    for (Hallow& held : info)
        if (held.configid == now.configid) held = now;
}

const Hallow* SacristyState::find(int64_t camp) const {
    for (const Hallow& held : info)
        if (held.configid == camp) return &held;
    return nullptr;
}

Hallow SacristyState::of(int64_t camp) const { return find(camp) ? *find(camp) : Hallow{.configid = camp}; }

GrowthStep SacristyState::levelStep(int64_t camp) const {
    const auto cost = levelRow(of(camp))->u_Cost.pairs();
    return {cost, !find(camp) || cost.empty()};
}

GrowthStep SacristyState::advanceStep(int64_t camp) const {
    const Hallow* const held = find(camp);
    if (!held) return {.top = true};
    const auto row = advanceRow(*held);
    GrowthStep step{row->u_Cost.pairs()};
    step.top = step.cost.empty();
    int64_t missing = 0;
    if (held->lv < row->NeedHallLv)
        missing = row->NeedHallLv;
    else if (g_player.lv < row->NeedLv)
        missing = row->NeedLv;
    if (missing && !step.top) step.refusal = g_getStrById(1425 /*需要等级：*/) + std::to_string(missing);
    return step;
}

bool SacristyState::lockReddot(int64_t camp) const {
    if (g_player.lv < OPEN_FROM || find(camp)) return false;
    const auto fits = [camp](const HeroPtr& hero) { return unlocksHallow(*hero, camp); };
    return std::any_of(HeroCache->heroInfo.begin(), HeroCache->heroInfo.end(), fits);
}

bool SacristyState::heroReddot(int64_t camp) const {
    if (camp) return lockReddot(camp) || checkCanLvUp(camp) || checkCanAdvUp(camp);
    for (int64_t one = 1; one < ALL_CAMPS; one++)
        if (heroReddot(one)) return true;
    return false;
}
