#include "kit/items.h"

#include "cache/ShopCache.h"
#include "cache/held.h"
#include "frame/frame.h"
#include "kit/popups.h"

void g_showItemNotEnough(int64_t configid, int64_t most, int64_t needed) {
    if (g_manager->isSecondTap()) return;  // of a double tap: the first one has paid
    if (const shop::Goods* offer = ShopCache->getFastByGoodData(configid); offer && !isSoldOut(*offer))
        g_openDlgWithName("UIFastBuy", DlgManager::_window,
                          Value::list({configid, most ? Value(most) : Value(), needed ? Value(needed) : Value()}));
    else
        g_openGetAway(configid);
}

void g_showItemNotEnough(const std::vector<List::Pair>& costs) {
    for (const List::Pair& cost : costs)
        if (heldOf(cost.id) < cost.count) return g_showItemNotEnough(cost.id, 0, cost.count);
}

void g_openItemTip(const Node& widget, int64_t configid) {
    const Point low = widget.toStage({0, 0});
    const Size size = widget.size();
    g_openDlgWithName(
        "UIItemTip", DlgManager::_tips,
        {{"goodsId", configid}, {"x", low.x}, {"y", low.y}, {"width", size.width}, {"height", size.height}});
}
