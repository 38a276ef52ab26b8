#include "kit/gains.h"

#include "cache/HeroCache.h"
#include "cache/roster.h"
#include "frame/dlg_manager.h"
#include "tables/attribute.h"

Attributes baseValues(const hero::Hero& hero) {
    Attributes values;
    for (const int64_t id : {LIFE, ATTACK, DEFENCE, SPEED})
        values.push_back({id, HeroState::getHeroAttValue(hero, id)});
    return values;
}

void hideGains() { g_closeDlgWithName("UIFightUpNum"); }

void flashGains(const Attributes& gains) {
    std::vector<Value> pairs;
    for (const Attribute& gain : gains) pairs.push_back(Value::list({gain.id, gain.value}));
    hideGains();
    g_openDlgWithName("UIFightUpNum", DlgManager::_tips, {{"att", Value::list(std::move(pairs))}});
}

void flashGains(const hero::Hero& before, const hero::Hero& now) {
    hideGains();
    g_openDlgWithName("UIFightUpNum", DlgManager::_window,
                      {{"lastHeroData", copyOf(before)}, {"newHeroData", copyOf(now)}});
}
