#include "cache/SkinCache.h"

#include <algorithm>

#include "cache/HeroCache.h"
#include "cache/ItemCache.h"
#include "cache/growth_step.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "frame/game_user_default.h"
#include "frame/reddot.h"
#include "frame/submit.h"
#include "proto/item.h"
#include "tables/common.h"
#include "tables/source.h"

Module<SkinState> SkinCache;

SkinState::SkinState() {
    const auto place = [this](int64_t configid) {
        return std::find_if(skinList.begin(), skinList.end(),
                            [=](const auto& one) { return one.configid == configid; });
    };
    const auto remove = [this, place](int64_t configid) {
        if (const auto known = place(configid); known != skinList.end()) skinList.erase(known);
    };
    on([this](const skin::MSG_SKIN_LIST_RESP& answer) { skinList = answer.skin; });
    on([this, place](const skin::MSG_SKIN_UPDATE_RESP& push) {
        if (const auto known = place(push.skin.configid); known != skinList.end())
            *known = push.skin;
        else
            skinList.push_back(push.skin);
    });
    on([remove](const skin::MSG_SKIN_DELETE_RESP& push) { remove(push.configid); });
    const auto changed = [](const std::vector<hero::Hero>& heroes) {
        HeroCache->updateInfos(heroes);
        g_submit(skin::MSG_SKIN_LIST_REQ{});
    };
    on([changed](const skin::MSG_SKIN_CHANG_RESP& answer) { changed(answer.hero); });
    on([changed](const skin::MSG_SKIN_RESOLVE_RESP& answer) { changed(answer.hero); });
    on([changed, remove](const skin::MSG_SKIN_UPLV_RESP& answer) {
        remove(answer.configid);
        changed(answer.hero);
    });
    on([changed](const item::MSG_ITEM_SKIN_RESP&) { changed({}); });
}

const skin::Skin* SkinState::getSkinByConfigid(int64_t configid) const {
    for (const skin::Skin& owned : skinList)
        if (owned.configid == configid) return &owned;
    return nullptr;
}

const skin::Skin* SkinState::getSkinsByHeroid(int64_t kind, int64_t skintype) const {
    for (const TAB_Skin* row : skinsOf(kind))
        if (const skin::Skin* owned = row->SkinType == skintype ? getSkinByConfigid(row->id) : nullptr) return owned;
    return nullptr;
}

int64_t SkinState::shownSkin(int64_t kind) const {
    for (auto owned = skinList.rbegin(); owned != skinList.rend(); ++owned)
        if (g_tab<TAB_Skin>(owned->configid)->HeroId == kind) return owned->configid;
    return 0;
}

bool SkinState::isOwned(int64_t item) const {
    const auto skin = g_tab<TAB_Skin>(g_tab<TAB_Item>(item)->u_SkinID[0]);
    return skin->EffTime < 0 && (ItemCache->getItemCount(item) || getSkinsByHeroid(skin->HeroId, skin->SkinType));
}

std::vector<const TAB_Skin*> SkinState::skinsOf(int64_t kind) {
    return g_tabSrc<TAB_Skin>([kind](const TAB_Skin& row) { return row.HeroId == kind; });
}

static std::string switchKey() { return "skinup_appoint_" + std::to_string(g_player.id); }
bool SkinState::paysOtherwise() { return GameUserDefault::getString(switchKey()) == "true"; }
void SkinState::setPaysOtherwise(bool on) { GameUserDefault::setString(switchKey(), on ? "true" : ""); }

std::vector<List::Pair> SkinState::levelCost(const TAB_Skin& row) {
    if (row.u_Cost[0].size() < 2) return {};
    const List chosen = row.u_Cost[paysOtherwise() && row.u_Cost[1].size() > 1 ? 1 : 0];
    return {{chosen[0], chosen[1]}};
}

bool skinsAreOpen() { return g_player.lv >= g_tab<TAB_Source>(source::Skins)->NeedPlayerLv; }

// The items that give a skin, by the kind of hero. Cached, because red dots ask for hundreds of heroes in one frame.
static const std::multimap<int64_t, int64_t>& skinItems() {
    static std::multimap<int64_t, int64_t> items;
    static const TAB_Item* of = nullptr;
    if (const auto rows = g_tabSrc<TAB_Item>(); std::exchange(of, rows.begin()) != rows.begin()) {
        items.clear();
        for (const TAB_Item& item : rows)
            if (item.u_SkinID.size()) items.emplace(g_tab<TAB_Skin>(item.u_SkinID[0])->HeroId, item.id);
    }
    return items;
}

bool SkinState::reddotSkinStateByid(int64_t id) const {
    const HeroPtr hero = HeroCache->getHeroInfo(id);
    if (!skinsAreOpen() || !hero || hero->skinid > 0) return false;
    const auto [first, end] = skinItems().equal_range(hero->configid);
    return std::any_of(first, end, [](const auto& entry) { return ItemCache->getItemCount(entry.second) > 0; });
}

bool SkinState::reddotSkinLineupCanup(int64_t id) const {
    const HeroPtr hero = HeroCache->getHeroInfo(id);
    if (!hero || hero->skinid <= 0) return false;
    const TAB_Skin& worn = *g_tab<TAB_Skin>(hero->skinid);
    const auto rows = g_tabSrc<TAB_Skin>();
    const auto cost = levelCost(worn);
    const bool top = std::none_of(rows.begin(), rows.end(), [&](const auto& row) { return row.Level > worn.Level; });
    RedDot button;
    button.screen = "UIMyHero";
    button.widget = "Button_skin_btn";
    return GrowthStep{cost, top || cost.empty()}.ready() && !button.seenThisLogin();
}

bool SkinState::reddotSkinEach(int64_t id) const {
    return inMainLineup(id, false) ? reddotSkinEachNotline(id) : reddotSkinStateByid(id);
}

bool SkinState::reddotSkinEachNotline(int64_t id) const {
    return skinsAreOpen() && (reddotSkinStateByid(id) || reddotSkinLineupCanup(id));
}

bool SkinState::reddotSkinMain() const {
    const auto& heroes = HeroCache->heroInfo;
    return skinsAreOpen() &&
           std::any_of(heroes.begin(), heroes.end(), [this](const HeroPtr& hero) { return reddotSkinEach(hero->id); });
}
