#include "frame/frame.h"
#include "kit/detail_popup.h"
#include "kit/items.h"
#include "kit/quantity.h"
#include "proto/treasure.h"
#include "tables/common.h"
#include "tables/treasure.h"

// Sells or resolves a chosen number of one stack. Opened with the list {configid, the entry of the bag}, and with a
// third value to resolve.
class UITipsSell : public UIBase {
    const TAB_Item& row = *g_tab<TAB_Item>(_args[0].toInt());
    const int64_t id = itemOf(_args[1]["data"]).id;
    const bool resolves = bool(_args[2]);
    const bool isTreasure = row.ButtonType == BT_TREASURE;
    Quantity amount{nodes, [this] { drawReturn(); }};

    void onInit() override {
        if (resolves)
            for (const char* label : {"Text_title", "Text_resolve"}) nodes[label].setText(g_getStrById(95 /*分解*/));
        nodes["Text_equip_name"].setText(row.s_Name);
        showIcon(nodes["Panel_item_0"], itemIcon(row.id));
        nodes["Button_resolve"].onTap([this] { sell(); });
        amount.upTo([this] { return wornItem(id, {}).count; });
        amount.set(INT64_MAX);
    }

    List::Pair returnOfOne() const {
        if (!isTreasure && !resolves) return {GOLD, row.SellPrice};
        const List first = (isTreasure ? g_tab<TAB_Treasure>(row.id)->u_Sell : row.u_Decompose)[0];
        return {first[0], first[1]};
    }

    void drawReturn() {
        const List::Pair one = returnOfOne();
        nodes["Image_expends_icon"].setPicture({"res/icon/Item/item_", one.id, ".png"});
        nodes["Text_expends_num"].setText(one.count * amount.value());
    }

    void sell() {
        const int64_t count = amount.value();
        const auto told = [own = ScreenRef(*this)](const std::vector<item::Award>& returned) {
            own->close();
            g_award(returned);
        };
        if (isTreasure)
            g_submit(treasure::MSG_TREASURE_SELL_REQ{.itemid = {id}},
                     [told](const treasure::MSG_TREASURE_SELL_RESP& answer) { told(answer.award); }, {.costs = true});
        else if (resolves)
            g_submit(item::MSG_ITEM_RESOLVE_REQ{.itemid = id, .count = count},
                     [told](const item::MSG_ITEM_RESOLVE_RESP& answer) { told(answer.award); },
                     {.alone = true, .costs = true});
        else
            g_submit(item::MSG_ITEM_SINGLE_SELL_REQ{.itemid = id, .num = count},
                     [told, gold = count * row.SellPrice] { told({{.configid = GOLD, .count = gold}}); },
                     {.alone = true, .costs = true});
    }
};
SAMPLE(UITipsSell, Value::list({1400101, Value{{"data", {{"id", 77}}}}}))
SCREEN(UITipsSell)
