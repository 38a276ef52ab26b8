#pragma once
#include "cache/RechargeCache.h"
#include "frame/frame.h"
#include "kit/offer.h"

// Draws the price and the button of a fund with a calendar of days. Only owners of the large month card can buy one.
inline void drawCalendarFundOffer(Node& page, const Offer& offer) {
    drawOffer(page["Button_charge"], page["Text_charge"], offer);
    page["Button_charge"].onTap([offer] {
        if (offer.soldOut()) return;
        if (!offer.over() && !hasLargeMonthCard()) return g_showTipsById(2020 /*需要先激活大月卡*/);
        buy(offer);
    });
}
