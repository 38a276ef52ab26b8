#include "cache/purchase.h"

#include <cstdio>
#include <cstdlib>

#include "cache/Payments.h"
#include "cache/account.h"
#include "cache/phone_orders.h"
#include "frame/config.h"
#include "frame/frame.h"
#include "proto/recharge.h"
#include "tables/text.h"

double priceOf(const std::string& sent) {
    char* end = nullptr;
    const double price = strtod(sent.c_str(), &end);
    return !*end && price > 0 && price < 1e12 ? price : 0;
}

std::string twoDecimals(double price) {
    char digits[32];
    snprintf(digits, sizeof digits, "%.2f", price);
    return digits;
}

std::string priceText(double price) {
    std::string number = twoDecimals(price);
    number.erase(number.find_last_not_of('0') + 1);
    if (number.back() == '.') number.pop_back();
    return number;
}

std::string moneyText(const std::string& currency, double price) {
    return g_getCoinCharacterByCoin(currency) + priceText(price);
}

template <class Sold>
static PayArgs payArgsOf(const Sold& sold, const std::string& price) {
    return {sold.product,  sold.title,           sold.describe,   priceOf(price),
            sold.currency, sold.rechargeproduct, sold.commodityid};
}

PayArgs payArgsOf(const recharge::Product& product) { return payArgsOf(product, product.price); }
PayArgs payArgsOf(const recharge::Gift& pack) { return payArgsOf(pack, pack.costnum); }

static void payOnDesktop(const PayArgs& args) {
    if (args.recharId.rfind(practiceProduct, 0) != 0) return g_openTips("电脑版无法支付，请在手机上购买");
    g_confirm({"练习模式不会支付任何费用。\n免费获得“", args.productName, "”（", moneyText(args.currency, args.price),
               "）？"},
              [product = args.recharId] {
                  g_submit(recharge::MSG_RECHARGE_PRACTICE_PAY_REQ{.product = product}, {.costs = true});
              },
              {.key = "payment"});
}

void askPaymentSwitch() {
    g_requestHttpServer(console_ip_notice_address + "/master/GM/api/switchpay",
                        [](const std::string& body) { g_server_is_closed = strtod(body.c_str(), nullptr) != 1; });
}

void g_payFunc(const PayArgs& args) {
    if (g_server_is_closed) {
        askPaymentSwitch();  // payments may be open again, or the last request may have failed
        return g_openTips("充值暂时关闭，请稍后再试");
    }
    if (platform == Platform::Desktop) return payOnDesktop(args);
    if (!Payments->isUnderWay(args.recharId)) return sdk_payFunc(args);
    g_confirm({"“", args.productName, "”的付款结果还没有收到。\n如已付款，请稍候，到账后会通知你。\n仍要再买一次吗？"},
              [args] { sdk_payFunc(args); },
              {.key = Payments->question(args.recharId), .sure = "再买一次", .close = "继续等待"});
}
