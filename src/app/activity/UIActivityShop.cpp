#include "app/activity/ActBase.h"
#include "frame/durations.h"
#include "kit/amount.h"
#include "kit/goods.h"

// The goods of an exchange, a tab for each of its records. Opened with `activityid`.
class UIActivityShop : public UIBase {
    const int64_t activityid = _args["activityid"].toInt();
    size_t tabindex = 0;

    void onInit() override {
        drawOn<activity::MSG_ACTIVITY_ONREWARD_RESP, activity::MSG_ACTIVITY_GETDATA_RESP>();
        drawUI();
    }

    std::vector<ActivityPtr> shopcache() const {
        std::vector<ActivityPtr> shops;
        for (const auto& [gmid, one] : ActivityCache->datacaches)
            if (one->activityid == activityid && !one->rule.empty() && one->rule[0].ruletype == EXCHANGE_1023)
                shops.push_back(one);
        return shops;
    }

    void drawUI() override {
        const std::vector<ActivityPtr> shops = shopcache();
        if (tabindex >= shops.size()) tabindex = 0;
        nodes["ListView_3"].fill(shops, [this](Node& cell, const ActivityPtr& shop, int place) {
            cell["Button_btn"].setText(shop->activityname).setBright(size_t(place) != tabindex).onTap([this, place] {
                tabindex = size_t(place);
                drawUI();
                nodes["ListView_commodity"].scrollTo(0);
            });
        });
        if (shops.empty()) return drawShelves({});
        countdown(nodes["Text_lasttime"], shops[0]->endtime + shops[0]->delayday * DAY, {.text = 1383 /*剩余时间：*/});
        const ActivityRecord& shop = *shops[tabindex];
        const int64_t currency = firstOf(shop.rule[0].cost).configid;
        std::vector<Goods> goods;
        if (g_tab<TAB_Item>(currency)->Icon) {
            drawHeld(nodes["Image_diamond"], nodes["Text_deposit"], currency);
            for (const Rule& rule : shop.rule) goods.push_back(exchangeOf(shop.gmid, rule));
        }
        drawShelves(goods);
    }

    void drawShelves(const std::vector<Goods>& goods) {
        constexpr int REDUCED = 5;  // so many goods at the top are marked as discounted
        nodes["ListView_commodity"].fill(goods, [](Node& cell, const Goods& one, int place) {
            const bool soldOut = one.buy_count >= one.max_buy;
            drawGoods(cell, one);
            cell["Image_discount"].setVisible(place < REDUCED);
            cell["Text_discount"].setText(g_getStrById(1395 /*特惠*/));
            cell["Text_lock"].setText(limitText(one.buy_count, one.max_buy));
            cell["Image_mask"].setVisible(soldOut);
            cell.onTap(soldOut ? Fn() : [one] { tryBuy(one, {Refuse::Money}); });
        });
    }
};
SCREEN(UIActivityShop)
SAMPLE(UIActivityShop, {{"activityid", activities::IdleFestival}})
