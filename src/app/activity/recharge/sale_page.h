#pragma once
#include <algorithm>
#include <optional>

#include "app/activity/ActBase.h"
#include "kit/offer.h"
#include "proto/recharge.h"

// An activity page that sells for money: it draws again when the prices arrive.
class SalePage : public ActBase {
protected:
    SalePage() { drawOn<recharge::MSG_RECHARGE_GETRECHARGELIST_RESP>(); }

    // What `purchase` sells once; sold out as soon as it is `bought`.
    Offer soldOnce(const Rule& purchase, bool bought) const {
        Offer offer = offerOf(purchase, saleEnd(*reader));
        offer.limit = 1;
        offer.bought = bought;
        return offer;
    }

    // Buys what a rule sells several times. The purchase is counted as soon as its goods arrive.
    void pay(const Rule& rule) {
        if (buy(offerOf(rule, saleEnd(*reader)))) _paid = rule;
    }

    void updateItem(const activity::MSG_ACTIVITY_ONREWARD_RESP& answer) override {
        Rule* const sold = reader->ruleAt(answer.index);
        if (sold && _paid && _paid->index == answer.index)  // the new record may have arrived already
            sold->progress = std::max(sold->progress, std::exchange(_paid, {})->progress + 1);
        drawUI();
    }

private:
    std::optional<Rule> _paid;  // the rule whose payment was started last, as it was then
};
