#include "kit/items.h"

#include "cache/ShopCache.h"
#include "frame/frame.h"
#include "proto/item.h"

void g_showItemNotEnough(int64_t configid, int64_t most, int64_t needed) {
    if (ShopCache->getFastByGoodData(configid))
        g_openDlgWithName("UIFastBuy", DlgManager::_window,
                          Value::list({configid, most ? Value(most) : Value(), needed ? Value(needed) : Value()}));
    else
        g_openDlgWithName("UIGetAway", DlgManager::_window, Value::list({configid}));
}
void g_award(const std::vector<item::Award>& award) {
    g_openDlgWithName("UIReward", DlgManager::_window, std::make_shared<std::vector<item::Award>>(award));
}
