#include "cache/HistoryCache.h"

#include <algorithm>

#include "frame/dlg_manager.h"
#include "frame/edition.h"

Module<HistoryState> HistoryCache;

bool HistoryState::haveHero(int64_t configid) const {
    return std::find(_heroes.begin(), _heroes.end(), configid) != _heroes.end();
}

void HistoryState::addShowNewHero(const NewHero& hero) {
    showNewHero.push_back(hero);
    openSpriteNew();
}

void HistoryState::openSpriteNew() const {
    if (g_manager->find("UISpriteNew")) return;
    if (showNewHero.empty() || (g_is_ios_check && FAXINGNAME != "taskoir")) return;
    g_openDlgWithName("UISpriteNew", DlgManager::_border);
}

bool HistoryState::haveNewHero(int64_t configid) const {
    return std::any_of(showNewHero.begin(), showNewHero.end(),
                       [&](const NewHero& hero) { return hero.configid == configid; });
}
