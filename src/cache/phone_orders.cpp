#include "cache/phone_orders.h"

#include <cmath>

#include "cache/Payments.h"
#include "cache/account.h"
#include "cache/phone_reports.h"
#include "cache/player.h"
#include "frame/backend.h"
#include "frame/config.h"
#include "frame/frame.h"
#include "frame/phone.h"
#include "platform/net/http.h"

std::string paymentAddress(const char* endpoint) {
    return Words{sdk_ip_address, "/master/GM/Payment/", FAXINGNAME, "/", endpoint}.text;
}

namespace {
constexpr TextId TEXT_NO_ORDER = 1857 /*支付失败，请稍后再试*/;
constexpr double ADDRESS_SECONDS = 10;

// The current purchase. A logout clears it, so that a late answer buys nothing for the next player.
struct OrderState : Listener {
    enum Step { Idle, AwaitsAddress, AwaitsOrder } step = Idle;
    int64_t purchase = 0;
    bool isAt(Step expected, int64_t number) const { return step == expected && purchase == number; }
};

Module<OrderState> Ordering;
int64_t purchases = 0;  // since the client started

struct Order {
    std::string id, signature, extension;
};

int64_t hundredths(double price) { return std::llround(price * 100); }
std::string asText(int64_t number) { return std::to_string(number); }

// The URL to which the publisher reports a payment. All builds use that of qorvm.
std::string notificationAddress() {
    return sdk_ip_address + "/master/GM/Payment/qorvm/" + (platform == Platform::Android ? "android" : "ios");
}

std::string extensionOf(const PayArgs& args) {
    std::string extension = g_sdkChannelId.empty() ? "0" : g_sdkChannelId;
    for (const Words& field : WordList{g_player.id, g_sdkUserId, args.recharId, g_player.lv, g_player.vipLv,
                                       args.rechargeproduct, g_serverid})
        extension += "|" + field.text;
    return extension;
}

std::string orderQuery(const PayArgs& args, const std::string& extension) {
    const bool android = platform == Platform::Android;
    return queryOf({{"platform", android ? "android" : "ios"},
                    {"extends", extension},
                    {"user_id", g_sdkUserId},
                    {"app_id", g_sdkAppId},
                    {"title", args.productName},
                    {"money", android ? asText(hundredths(args.price)) : priceText(args.price)},
                    {"server", android ? asText(g_serverid) : g_server_name},
                    {"role", android ? asText(g_player.id) : g_player.name},
                    {"level", g_player.lv},
                    {"ip", g_sdk_ip}});
}

Value androidPayment(const PayArgs& args, const Order& order) {
    return commaRecord({args.rechargeproduct, args.productName, args.productDes, hundredths(args.price), g_serverid,
                        g_server_name, g_player.id, g_player.name, args.currency, order.extension, g_player.lv,
                        g_player.diamond, g_player.vipLv, order.id, notificationAddress(), guildNameOr("default"),
                        roleCreateTime(), order.signature});
}

Value jovPayment(const PayArgs& args, const Order& order, bool allText) {
    const auto number = [allText](int64_t value) { return allText ? Value(asText(value)) : Value(value); };
    return {{"playerCmdWithPlayid", order.id},
            {"serverid", asText(g_serverid)},
            {"expansion", order.extension},
            {"servername", g_server_name},
            {"playername", allText ? g_player.name : g_encodeURI(g_player.name)},
            {"playlevel", number(g_player.lv)},
            {"purchasem", twoDecimals(args.price)},
            {"playerid", number(g_player.id)},
            {"purchaseid", args.commodityid}};
}

Value iosPayment(const PayArgs& args, const Order& order) {
    return {{"rpro", args.commodityid},
            {"pName", args.productName},
            {"productDes", args.productDes},
            {"count", twoDecimals(args.price)},
            {"serverId", asText(g_serverid)},
            {"serverName", g_server_name},
            {"gameUId", asText(g_player.id)},
            {"gameUserName", g_player.name},
            {"gameCurrency", args.currency},
            {"gameExt", order.extension},
            {"gameUserLevel", g_player.lv},
            {"diamond", g_player.diamond},
            {"vplv", g_player.vipLv},
            {"deid", order.id},
            {"line", notificationAddress()},
            {"guildName", guildNameOr("default")},
            {"g_role_create_time", roleCreateTime()},
            {"sign", order.signature},
            {"sdkUserID", g_sdkUserId}};
}

void pay(const PayArgs& args, const Order& order, bool allText) {
    const bool page = order.id.find_first_of("< \r\n") != order.id.npos;  // a web page, for example from a proxy
    if (order.id.empty() || page) return g_showTipsById(TEXT_NO_ORDER);
    g_productName = args.rechargeproduct;
    Payments->begin(args);
    if (platform == Platform::Android)
        callPhone("payOrder", androidPayment(args, order));
    else
        callPhone("payOrder", FAXINGNAME == "jov" ? jovPayment(args, order, allText) : iosPayment(args, order));
}
}  // namespace

void sdk_payFunc(const PayArgs& args) {
    if (Ordering->step != OrderState::Idle) return g_openTips("正在创建订单，请稍候");
    g_sdk_pay_args = args;
    Ordering->step = OrderState::AwaitsAddress;
    Ordering->purchase = ++purchases;
    g_manager->after(ADDRESS_SECONDS, [mine = purchases] {
        if (!Ordering->isAt(OrderState::AwaitsAddress, mine)) return;
        Ordering->step = OrderState::Idle;
        g_showTipsById(TEXT_NO_ORDER);
    });
    callPhone("sdk_payFunc");
}

void orderFrom(const std::string& ip, bool allText) {
    g_sdk_ip = ip;
    if (!purchases || Ordering->step != OrderState::AwaitsAddress) return;
    const PayArgs& args = g_sdk_pay_args;
    g_productName = args.productName;
    g_amount = args.price;
    g_currency = args.currency;
    Ordering->step = OrderState::Idle;
    if (platform == Platform::Android && FAXINGNAME != "qorvm")  // the backend accepts no orders from these builds
        return g_openTips("此版本无法支付，暂时不能购买");

    Ordering->step = OrderState::AwaitsOrder;
    const std::string extension = extensionOf(args);
    const auto answered = [mine = purchases, extension, allText](const std::string& body) {
        if (!Ordering->isAt(OrderState::AwaitsOrder, mine)) return;
        Ordering->step = OrderState::Idle;
        pay(g_sdk_pay_args, {commaField(body, 0), commaField(body, 1), extension}, allText);
    };
    g_requestHttpServer(paymentAddress("NewOrdermo") + orderQuery(args, extension), answered);
}
