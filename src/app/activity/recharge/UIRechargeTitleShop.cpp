#include "cache/ActivityCache.h"
#include "frame/frame.h"
#include "kit/goods.h"

// What the store's gift activity, `gmid`, gives in exchange for its currency.
class UIRechargeTitleShop : public ShopScreen {
    const int64_t gmid = _args["gmid"].toInt();

    void onInit() override {
        ActivityCache->actOpenOrRemove(name(), true);
        drawOn<activity::MSG_ACTIVITY_ONREWARD_RESP, activity::MSG_ACTIVITY_GETDATA_RESP>();
        drawUI();
    }

    void onExit() override { ActivityCache->actOpenOrRemove(name(), false); }

    void drawUI() override {
        std::vector<Goods> entries;
        for (const Rule& rule : orEmpty(ActivityCache->record(gmid).get()).rulesOf(EXCHANGE_1023))
            entries.push_back(exchangeOf(gmid, rule));
        nodes["Image_no_list"].setVisible(entries.empty());
        nodes["Panel_deposit"].setVisible(!entries.empty());
        if (!entries.empty()) drawHeld(nodes["Image_diamond"], nodes["Text_deposit"], entries.front().costid);
        nodes["ListView_commodity"].fill(std::move(entries), [](Node& cell, const Goods& entry) {
            drawGoods(cell, entry);
            cell.onTap([entry] { tryBuy(entry, {Refuse::Money}); });
        });
    }
};
SAMPLE(UIRechargeTitleShop, {{"gmid", 102601}})
SCREEN(UIRechargeTitleShop)
