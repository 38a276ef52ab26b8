// The popups with a few offers each: the recharge gifts, the summoning gifts and the specials of the day.
#include "app/activity/gifts/offer_page.h"
#include "kit/cost.h"
#include "kit/popups.h"
#include "tables/common.h"

namespace {
// The recharge gifts, with a free one among them.
class UIActivityExtra : public OfferPage {
    void drawUI() override {
        countdown(nodes["Text_time"], reader->endtime, {.ended = [this] { drawUI(); }});
        nodes["ListView_list"].fill(reader->rule, [this](Node& row, const Rule& rule) { drawRow(row, rule); });
    }

    void drawRow(Node& row, const Rule& rule) {
        const bool free = rule.ruletype == GIFT_1002, taken = rule.rewardstatus != 0;
        row["Text_name"].setText(splitText(rule.describe, "/").front());
        row["Image_gift_bg"].setVisible(free);
        row["Text_limit"].setVisible(!taken).setText(limitOf(rule));
        row["Image_got"].setVisible(taken);
        showRewards(row["ListView_gift"], awardsOf(rule.award));

        const Offer offer = offerFor(rule);
        Node& button = row["Button_buy"].setVisible(!taken).setDot(free && !taken, -8, -6);
        if (!free) return drawOffer(button, row["Text_buy"], offer);
        row["Text_buy"].setText(offer.missing() ? g_getStrById(2813 /*免费*/) : moneyText(offer.product.currency, 0));
        button.setGrey(false).onTap([this, rule] { claim(rule); });
    }
};

// Up to three offers, for money or for items. Their limits return at midnight.
class DailyOffers : public OfferPage {
protected:
    void drawUI() override {
        countdown(nodes["Text_time"], nextMidnight(), {.ended = [this] { drawUI(); }});
        nodes["ListView_gift"].fill(rulesWhere(*reader, [](const Rule& rule) { return rule.index <= SHOWN; }),
                                    [this](Node& row, const Rule& rule) { drawRow(row, rule); });
    }

    virtual void drawRow(Node& row, const Rule& rule) {
        row["Text_name"].setText(rule.describe);
        row["Text_limit"].setText(limitOf(rule));
        std::vector<item::Award> contents = awardsOf(rule.award);
        contents.resize(std::min<size_t>(contents.size(), SHOWN));
        showRewards(row["ListView_item"], contents);

        const bool exchanged = rule.ruletype == EXCHANGE_1023;
        row["Image_daimon"].setVisible(exchanged);
        row["Text_buy"].setVisible(exchanged);
        row["Text_get"].setVisible(!exchanged);
        if (exchanged)
            drawExchange(row, rule);
        else
            drawSale(row, offerFor(rule));
    }

private:
    static constexpr int64_t SHOWN = 3;  // so many offers, and so many items of each

    static void drawSale(Node& row, const Offer& offer) { drawOffer(row["Button_buy"], row["Text_get"], offer); }

    void drawExchange(Node& row, const Rule& rule) {
        const activity::ActivityReward cost = firstOf(rule.cost);
        row["Image_daimon"].setPicture({"res/icon/Item/item_", g_tab<TAB_Item>(cost.configid)->Icon, ".png"});
        row["Text_buy"].setText({cost.count, " 购买"});
        row["Button_buy"].setGrey(soldOut(rule)).onTap([this, rule, cost] {
            if (soldOut(rule)) return g_showTipsById(894 /*已售罄*/);
            if (holdsOr(Short::Offer, {{cost.configid, cost.count}})) claim(rule);
        });
    }
};

// The specials of the day.
class UIActivityLimiteSpecial : public DailyOffers {
    void uiInit() override {
        nodes["Text_title"].setText("每日特惠");
        nodes["Button_details"].setVisible(true).onTap([this] { g_openRuleText(reader->des, DlgManager::_border); });
    }

    void drawRow(Node& row, const Rule& rule) override {
        DailyOffers::drawRow(row, rule);
        const int64_t listPrice = conditionOf(rule, sale::LIST_PRICE);
        const bool forMoney = rule.ruletype != EXCHANGE_1023;
        const Words price = forMoney ? moneyText(offerFor(rule).product.currency, double(listPrice)) : Words(listPrice);
        row["Text_price"].setVisible(listPrice > 0).setText(g_getStrById(1682 /*原价：%s*/, {price}));
    }
};

// Opened over the summoning hall. When it closes, the hall is redrawn, as the player may have bought what draws cost.
class UIActivityExtraCall : public DailyOffers {
    void uiInit() override { _args.ignore("data"); }

    void closeUI() override {
        if (UIBase* hall = g_manager->find("UICall")) hall->drawUI();
        close();
    }
};
}  // namespace

SCREEN(UIActivityExtra)
SCREEN(UIActivityExtraCall)
LAYOUT(UIActivityLimiteSpecial, "UIActivityExtraCall")
SCREEN(UIActivityLimiteSpecial)
