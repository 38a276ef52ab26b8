#include "kit/items.h"

#include "cache/ShopCache.h"
#include "frame/frame.h"
#include "proto/item.h"

std::unique_ptr<Node> itemIcon(int64_t configid, int64_t count, int64_t) {
    auto icon = widgetFrom("res/ccs/ItemShow.csb");
    const auto item = g_tab<TAB_Item>(configid);
    (*icon)["Image_bg"].setPicture({"quality_bg_", item->Quality, ".png"});
    (*icon)["Image_icon"].setPicture({"res/icon/Item/item_", item->Icon, ".png"});
    (*icon)["Text_num"].setText(count ? g_getBigNumString(count) : "");
    return icon;
}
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
