#pragma once
#include "cache/purchase.h"

class Node;
namespace activity {
struct ActivityData;
struct ActivityRule;
}  // namespace activity

// Something that is sold for money, or a gift pack for diamonds or gold, as it stands now.
//     drawOffer(cell["Button_buy"], cell["Text_price"], offerOf(rule, saleEnd(*reader)));
struct Offer {
    PayArgs product;                   // without a price where the server names no such product
    int64_t bought = 0, limit = 0;     // limit 0: as often as the player likes
    int64_t vip = 0;                   // the level that it needs
    int64_t end = 0;                   // of the sale, in server time; 0: none
    int64_t costItem = 0, giftid = 0;  // of a pack that is not paid with money

    bool missing() const { return !costItem && product.price <= 0; }
    bool soldOut() const { return limit > 0 && bought >= limit; }
    bool over() const;
    bool locked() const;
    bool open() const { return !missing() && !soldOut() && !over() && !locked(); }
    std::string priceText() const;  // "￥6"; of diamonds and gold the number; "" where it is missing
};

// A rule that sells: its second condition names the product, its first is the limit, its progress the purchases.
Offer offerOf(const activity::ActivityRule&, int64_t end = 0);
Offer offerOf(const recharge::Gift&);
Offer offerOf(const recharge::Product&);
Offer offerOfCharge(int64_t activityid, int64_t end = 0);  // by the number that rules and funds name it with
int64_t saleEnd(const activity::ActivityData&);            // 0 for a permanent activity, whatever its `endtime` says

// Starts the purchase. False after telling the player why not: sold out, over, the VIP level, too few diamonds.
bool buy(const Offer&);
// The price on `label`, and a button that buys, grey while the offer is not open.
void drawOffer(Node& button, Node& label, const Offer&);
