#include "kit/unload.h"

#include <algorithm>

#include "cache/HeroCache.h"

bool GcheckSureAgain(const Leaving& leaving) {
    return std::any_of(leaving.heroids.begin(), leaving.heroids.end(), [&](int64_t id) {
        return HeroCache->isPlaced(id, leaving.resonance) || (leaving.allline && HeroCache->isInLineup(id));
    });
}

void g_unloadHeroes(const Leaving& leaving, Fn callfun, DlgManager::Layer layer) {
    if (!GcheckSureAgain(leaving)) return callfun();
    g_openDlgWithName("UISureAgainUnloads", layer,
                      {{"heroids", Value::list({leaving.heroids.begin(), leaving.heroids.end()})},
                       {"callfun", std::move(callfun)},
                       {"allline", leaving.allline},
                       {"from", leaving.resonance ? "" : "UIResonance"}});
}
