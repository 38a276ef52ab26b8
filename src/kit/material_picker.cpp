#include "kit/material_picker.h"

#include "frame/frame.h"

void chooseMaterial(const char* from, int64_t index, const Material& need, const SlotPicks& picks,
                    const HeroPtr& raised) {
    g_openDlgWithName("UIMyHeroUp", DlgManager::_window,
                      {{"index", index},
                       {"needRace", need.race},
                       {"needStar", need.star},
                       {"needNum", need.count},
                       {"selectDatas", std::make_shared<SlotPicks>(picks)},
                       {"heroData", raised},
                       {"from", from}});
}
