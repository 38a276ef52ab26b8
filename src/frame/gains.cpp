#include "frame/gains.h"

#include "proto/item.h"

void g_award(const std::vector<item::Award>& award) {
    if (!award.empty())
        g_openDlgWithName("UIReward", DlgManager::_window, std::make_shared<std::vector<item::Award>>(award));
}

void showPowerGain(int64_t before, int64_t now, DlgManager::Layer layer) {
    g_openDlgWithName("UIFightUp", layer, Value::list({before, now}));
}
