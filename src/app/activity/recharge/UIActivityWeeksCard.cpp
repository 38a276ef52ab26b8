#include "app/activity/recharge/sale_page.h"
#include "kit/amount.h"
#include "kit/rewards.h"

// Week cards, each bought up to its limit.
class UIActivityWeeksCard : public SalePage {
    static constexpr size_t PICTURE = 6;  // a place in the conditions

    void drawUI() override {
        nodes["ListView_cards"].fill(reader->rulesOf(RULE_1035),
                                     [this](Node& cell, const Rule& card) { drawCard(cell, card); });
    }

    void drawCard(Node& cell, const Rule& card) {
        const std::string folder = "res/icon/UIActivityWeeksCard/activityweekscard_";
        const int64_t picture = conditionOf(card, PICTURE);
        const Offer offer = offerOf(card, saleEnd(*reader));
        cell["Image_bg"].setPicture({folder, "bg_", picture, ".png"});
        cell["Image_card"].setPicture({folder, picture, ".png"});
        cell["Image_word"].setText(offer.product.productName).setPicture({folder, "word_", picture, ".png"});
        cell["Text_day"].setText(offer.product.productDes);
        cell["Text_cost_num"].setText(limitText(card.progress, offer.limit));
        const auto listPrice = double(conditionOf(card, sale::LIST_PRICE));
        cell["Text_last_num"].setText(g_getStrById(1682 /*原价：%s*/, {moneyText(offer.product.currency, listPrice)}));
        showRewards(cell["ListView_goods"], awardsOf(card.award));
        drawOffer(cell["Button_buy"], cell["Text_buy"], offer);
        cell["Button_buy"].onTap([this, card] { pay(card); });
    }
};
SCREEN(UIActivityWeeksCard)
