#pragma once
#include <cstdint>
#include <string>

namespace recharge {
struct Product;
struct Gift;
}  // namespace recharge

// One purchase with real money.
struct PayArgs {
    std::string recharId;  // the product under which the server delivers it
    std::string productName, productDes;
    double price = 0;  // in the main unit of the currency
    std::string currency;
    std::string rechargeproduct, commodityid;  // in the Android store, in the iOS store
};
PayArgs payArgsOf(const recharge::Product&);
PayArgs payArgsOf(const recharge::Gift&);

// Packs that open or extend something, by `giftid`.
enum : int64_t {
    QUICK_IDLE_PACK = 22001,
    CHAOS_PACK = 22003,
    MORE_DISPATCHES_PACK = 22004,
    BETTER_DISPATCHES_PACK = 22005,
    PURGATORY_PASS_PACK = 25001,
    CLIMB_PASS_PACK = 27001
};

double priceOf(const std::string& sent);                           // 0 for what is no price
std::string twoDecimals(double price);                             // "6.00"
std::string priceText(double price);                               // "6", "0.99"
std::string moneyText(const std::string& currency, double price);  // "￥6", "$0.99"

// Starts the payment and tells nothing back: what was bought arrives as messages of the game server. Screens go through
// `buy` of kit/offer.h, which refuses what cannot be had.
//
// A phone pays through its bridge. The desktop cannot pay: it starts no purchase, except that the practice game gives
// its own products away. Their ids begin with practiceProduct.
void g_payFunc(const PayArgs&);
void askPaymentSwitch();  // sets g_server_is_closed, which g_payFunc heeds
inline const std::string practiceProduct = "practice.";
