#include "kit/offer.h"

#include "cache/Payments.h"
#include "cache/RechargeCache.h"
#include "cache/activity.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/cost.h"
#include "kit/follow.h"
#include "proto/activity.h"

bool Offer::over() const { return end > 0 && g_server_time > end; }
bool Offer::locked() const { return g_player.vipLv < vip; }

std::string Offer::priceText() const {
    if (costItem) return g_getBigNumString(int64_t(product.price));
    return missing() ? "" : moneyText(product.currency, product.price);
}

Offer offerOfCharge(int64_t activityid, int64_t end) {
    return {.product = RechargeCache->getRechargeDataByChargeid(activityid).value_or(PayArgs()), .end = end};
}

Offer offerOf(const activity::ActivityRule& rule, int64_t end) {
    if (rule.condition.size() < 2) return {};
    Offer offer = offerOfCharge(conditionOf(rule, sale::PRODUCT), end);
    offer.bought = rule.progress;
    offer.limit = conditionOf(rule);
    return offer;
}

Offer offerOf(const GiftPack& pack) {
    // The surplustime of a privilege says when the privilege ends, not when its sale does.
    const bool lasting = pack.rechargetype == RechargeState::PRIVILEGE;
    return {.product = payArgsOf(pack),
            .bought = pack.buycount,
            .limit = pack.buymax,
            .vip = pack.viplv,
            .end = lasting ? 0 : pack.surplustime,
            .costItem = pack.costtype == RechargeState::DIAMONDS ? DIAMONDS
                        : pack.costtype == RechargeState::GOLD   ? GOLD
                                                                 : 0,
            .giftid = pack.giftid};
}

Offer offerOf(const RechargeProduct& product) { return {.product = payArgsOf(product)}; }
int64_t saleEnd(const activity::ActivityData& data) { return data.activitytype == 1 ? 0 : data.endtime; }

static std::string refusalOf(const Offer& offer) {
    if (offer.locked() && !offer.costItem)
        return g_getStrById(1685 /*贵族%s可购买*/, {offer.vip});  // for the other packs the server checks this
    if (offer.soldOut()) return g_getStrById(894 /*已售罄*/);
    if (offer.over()) return g_getStrById(1097 /*已结束*/);
    return offer.missing() ? "暂时无法购买，请稍后再试" : "";
}

bool buy(const Offer& offer) {
    if (const std::string refusal = refusalOf(offer); !refusal.empty()) {
        g_openTips(refusal);
        return false;
    }
    if (!offer.costItem) {
        g_payFunc(offer.product);
        return true;
    }
    if (!holdsOr(Short::Offer, {{offer.costItem, int64_t(offer.product.price)}})) return false;
    return g_submit(recharge::MSG_RECHARGE_BUY_REQ{.giftid = offer.giftid}, {.costs = true});
}

void drawOffer(Node& button, Node& label, const Offer& offer) {
    const auto isPaid = [product = offer.product.recharId] { return int64_t(Payments->isRecent(product)); };
    const std::string price = offer.missing() ? "暂未开售" : offer.priceText();
    follow(label, isPaid, [&label, &button, price, open = offer.open()](int64_t underWay) {
        label.setText(underWay ? "处理中" : price);
        button.setGrey(underWay || !open);
    });
    button.onTap([offer] { buy(offer); });
}
