#include "frame/gains.h"

#include "proto/item.h"

void g_award(const std::vector<item::Award>& award, DlgManager::Layer layer) {
    if (!award.empty()) g_openDlgWithName("UIReward", layer, std::make_shared<std::vector<item::Award>>(award));
}

void showPowerGain(int64_t before, int64_t now, DlgManager::Layer layer) {
    g_openDlgWithName("UIFightUp", layer, Value::list({before, now}));
}
