#pragma once
#include <cstdint>
#include <string>

namespace recharge {
struct Product;
struct Gift;
}  // namespace recharge

// One purchase with real money.
struct PayArgs {
    std::string recharId;  // the server's product id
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

double priceOf(const std::string& sent);                           // 0 if it isn't a price
std::string twoDecimals(double price);                             // "6.00"
std::string priceText(double price);                               // "6", "0.99"
std::string moneyText(const std::string& currency, double price);  // "￥6", "$0.99"

// Starts a payment. It returns no result: purchased goods arrive as messages of the game server. Screens call `buy` of
// kit/offer.h, which refuses what isn't available.
//
// A phone pays through its bridge. The desktop can't pay: it only gets the practice game's free products, whose ids
// begin with practiceProduct.
void g_payFunc(const PayArgs&);
void askPaymentSwitch();  // updates g_server_is_closed, which g_payFunc checks
inline const std::string practiceProduct = "practice.";
