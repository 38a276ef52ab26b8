#pragma once
#include "cache/purchase.h"

class Node;

namespace activity {
struct ActivityData;
struct ActivityRule;
}  // namespace activity

// Something that is sold for money, or a gift pack for diamonds or gold. It doesn't update itself: make a new one to
// draw. For the goods of the game's shops use kit/goods.h.
//     drawOffer(cell["Button_buy"], cell["Text_price"], offerOf(rule, saleEnd(*reader)));
struct Offer {
    PayArgs product;                   // has no price if the server doesn't sell it
    int64_t bought = 0, limit = 0;     // limit 0: no limit
    int64_t vip = 0;                   // the VIP level that it needs
    int64_t end = 0;                   // of the sale, in server time; 0: it never ends
    int64_t costItem = 0, giftid = 0;  // of a pack for diamonds or gold

    bool missing() const { return !costItem && product.price <= 0; }
    bool soldOut() const { return limit > 0 && bought >= limit; }
    bool over() const;
    bool locked() const;
    bool open() const { return !missing() && !soldOut() && !over() && !locked(); }
    std::string priceText() const;  // "￥6"; for diamonds and gold only the number; "" if missing()
};

// From an activity's rule that sells something. Its first condition is the limit, its second one is the product, and
// its progress counts the purchases.
Offer offerOf(const activity::ActivityRule&, int64_t end = 0);
Offer offerOf(const recharge::Gift&);
Offer offerOf(const recharge::Product&);
Offer offerOfCharge(int64_t activityid, int64_t end = 0);  // by the number that rules and funds have for a product
int64_t saleEnd(const activity::ActivityData&);            // 0 for a permanent activity: its `endtime` means nothing

// Starts the purchase. If it isn't possible, tells the player why and returns false: sold out, over, VIP level, too few
// diamonds.
bool buy(const Offer&);
// Shows the price on `label`, and lets `button` buy. The button is grey while the offer isn't open or a payment is
// pending.
void drawOffer(Node& button, Node& label, const Offer&);
