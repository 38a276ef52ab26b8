#include "cache/PlanewarCache.h"

#include "cache/ActivityCache.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "tables/fight.h"

using namespace planewar;

Module<PlanewarState> PlanewarCache;

PlanewarState::PlanewarState() {
    on([this](const MSG_PLANEWAR_OPEN_RESP& answer) { initGridData(answer); });
    on([this](const MSG_PLANEWAR_UPDATE_GRID_RESP& push) {
        for (const Grid& changed : push.grid) updateGridData(changed);
    });
    on([this](const MSG_PLANEWAR_HIREHEROLIST_RESP& answer) { updateHeroData(answer); });
    on([this](const MSG_PLANEWAR_SELETE_RESP& answer) {
        item_1 = answer.item_1;
        item_2 = answer.item_2;
        if (!answer.data.round.empty()) keepBattle(answer);
    });
    on([this](const MSG_PLANEWAR_GETREWARD_RESP&) { bosreward = 1; });
}

bool PlanewarState::challenge(const Grid& cell) {
    if (!g_submit(MSG_PLANEWAR_SELETE_REQ{.selectpos = cell.location}, {.costs = true})) return false;
    faced = cell;
    return true;
}

// Runs the battle in the background, so that the result opens on any screen. The map only opens the scene.
void PlanewarState::keepBattle(const MSG_PLANEWAR_SELETE_RESP& answer) const {
    fightInBackground(answer.data, {.type = FIGHT_TYPE_3002,
                                    .lineup = INVASION_LINEUP,
                                    .description = answer.data.def.name,
                                    .award = answer.award,
                                    .more = {{"position", faced.location}, {"planewar_g_type", faced.gtype}}});
}

static void markPeriod(int64_t secondsLeft) {
    const int64_t end = g_wholeNumber(GameUserDefault::getString("planewar_resettime")).value_or(0);
    if (end > deviceTime()) return;
    if (end) GameUserDefault::setString("planewar_reddot", "true");
    GameUserDefault::setString("planewar_resettime", std::to_string(deviceTime() + secondsLeft));
}

void PlanewarState::initGridData(const MSG_PLANEWAR_OPEN_RESP& answer) {
    mapData = answer.gridlist;
    layer = answer.layer;
    bosreward = answer.bosreward;
    resettime = answer.resettime;
    item_1 = answer.item_1;
    item_2 = answer.item_2;
    markPeriod(resettime);
}

void PlanewarState::updateGridData(const Grid& changed) {
    for (Grid& known : mapData) {
        if (known.location != changed.location) continue;
        const std::vector<int64_t> relics = changed.skillids.empty() ? known.skillids : changed.skillids;
        known = changed;
        known.skillids = relics;
    }
}

void PlanewarState::updateHeroData(const MSG_PLANEWAR_HIREHEROLIST_RESP& answer) {
    heroData.clear();
    for (const auto* list : {&answer.herolist, &answer.hirelist})
        for (const hero::Hero& hero : *list)
            heroData.emplace_back(std::make_shared<hero::Hero>(hero))->lease = list == &answer.hirelist;
    std::stable_sort(heroData.begin(), heroData.end(), g_sort_table_max(&hero::Hero::lv));
}

const Grid* PlanewarState::cell(int64_t location) const {
    for (const Grid& one : mapData)
        if (one.location == location) return &one;
    return nullptr;
}

HeroPtr PlanewarState::getHeroInfo(int64_t id) const {
    for (const HeroPtr& hero : heroData)
        if (hero->id == id) return hero;
    return nullptr;
}

bool PlanewarState::reddotAdvChampion() const {
    if (bosreward == 1 && layer >= invasion::EASY_LAYER) return false;
    return !markerOf("UIAdventure", "Panel_Tran_3").seenThisLogin();
}
