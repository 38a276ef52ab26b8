#include <map>

#include "app/activity/ActBase.h"
#include "app/activity/support/tower_shop.h"
#include "kit/amount.h"
#include "kit/celebrate.h"
#include "kit/effect.h"
#include "kit/goods.h"

// The tower has been climbed.
class UIActivitySupportOver : public UIBase {
    void onInit() override {
        celebrate(nodes);
        holdEffect(nodes["Panel_win_effect"], 147, "animation_1");
        nodes["Button_over"].onTap([this] { close(); });
    }
};
SCREEN(UIActivitySupportOver)

// The tower's exchange. Opened with `shopData`, its rules, `endTime` and `gmid`; setData brings fresh rules.
class UIActivitySupportShop : public UIBase {
    enum Condition : size_t { PAGE = 3, BANNER };
    const int64_t gmid = _args["gmid"].toInt(), endTime = _args["endTime"].toInt();
    std::map<int64_t, Rules> pages;
    int64_t page = 1;

    void onInit() override { initData(*_args["shopData"].to<Rules>()); }

    void setData(const Value& goods) override {
        if (goods.holds<Rules>()) initData(*goods.to<Rules>());
    }

    void initData(const Rules& goods) {
        pages.clear();
        for (const Rule& rule : goods) pages[conditionOf(rule, PAGE)].push_back(rule);
        drawUI();
    }

    void drawUI() override {
        Rules heads;
        for (const auto& [number, goods] : pages) heads.push_back(goods[0]);
        nodes["ListView_3"].fill(heads, [this](Node& cell, const Rule& head) { drawTab(cell["Button_btn"], head); });
        const Rules shown = pages.count(page) ? pages[page] : Rules();
        nodes["ListView_commodity"].fill(shown, [this](Node& cell, const Rule& rule) { setItem(cell, rule); });
        if (shown.empty()) return;
        drawHeld(nodes["Image_diamond_w"], nodes["Text_deposit"], firstOf(shown[0].cost).configid);
        nodes["Image_1"].setPicture(bannerPath(conditionOf(shown[0], BANNER)));
    }

    void drawTab(Node& button, const Rule& head) {
        const int64_t number = conditionOf(head, PAGE);
        button.setText(head.describe).setBright(number != page).onTap([this, number] { changeType(number); });
        button.setDot(!head.cost.empty() && shopRedDot(endTime), -6, -6);
    }

    void changeType(int64_t number) {
        if (std::exchange(page, number) == number) return;
        drawUI();
        nodes["ListView_commodity"].scrollTo(0);
    }

    void setItem(Node& cell, const Rule& rule) const {
        const Goods goods = exchangeOf(gmid, rule, "UIActivitySupportShop");
        const bool limited = goods.max_buy != 0, soldOut = limited && goods.buy_count >= goods.max_buy;
        drawGoods(cell, goods);
        cell["Text_lock"].setVisible(limited).setText(limitText(goods.buy_count, goods.max_buy));
        cell["Image_mask"].setVisible(soldOut);
        cell.onTap(soldOut ? Fn() : [goods] { tryBuy(goods, {Refuse::Money}); });
    }
};

static Value sampleShop() {
    const ActivityPtr tower = findActivity({activities::PrizeTower, 0});
    return {{"shopData", std::make_shared<Rules>(orEmpty(tower.get()).rulesOf(EXCHANGE_1023))}};
}
SCREEN(UIActivitySupportShop)
SAMPLE(UIActivitySupportShop, sampleShop())
