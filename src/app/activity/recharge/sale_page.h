#pragma once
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
};
