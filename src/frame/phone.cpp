#include "frame/phone.h"

#include <algorithm>

#include "frame/edition.h"

PhoneLayer* phoneLayer = nullptr;

namespace {
struct Method {
    std::string_view operation;
    Platform platform;
    std::string_view build;  // "" for all; the first row that fits counts
    const char* name;
    const char* field = nullptr;  // iOS: the argument goes as a record with this one field
    std::optional<Value::Kind> result = {};
    bool ofRootView = false;
};
constexpr Platform Android = Platform::Android, Ios = Platform::Ios;
constexpr Method METHODS[] = {
    // The account.
    {"sdk_Init", Android, "", "gameInit"},
    {"sdk_UserLogin", Android, "", "userLogin"},
    {"sdk_UserLogin", Ios, "jov", "loginGame"},
    {"sdk_UserLogin", Ios, "", "sdkAppLogin"},
    {"sdk_UserLoginOut", Android, "", "userLoginOut"},
    {"sdk_UserLoginOut", Ios, "jov", "loginGame"},
    {"sdk_UserLoginOut", Ios, "", "sdkAppLogout"},
    {"sdk_UserExit", Android, "", "userExitGame"},
    {"sdk_UserExit", Ios, "", "userExit"},
    {"sdk_showUserCenter", Android, "", "showUserCenter"},
    {"sdk_showUserCenter", Ios, "", "showUserCenter"},
    {"sdk_showFloatView", Ios, "", "sdkAppshowFloatView"},
    {"sdk_hideFloatView", Ios, "", "sdkApphideFloatView"},

    // The start.
    {"sdk_getChannelId", Android, "", "getChannelId"},
    {"sdk_getObbPath", Android, "", "getObbPath"},
    {"sdk_initBangs", Android, "", "isBangs", nullptr, Value::Kind::Bool},
    {"sdk_getBangsSize", Android, "", "getBangsSize", nullptr, Value::Kind::Int},
    {"getIsLiuhaiping", Ios, "jov", "iPhoneHighAuto"},
    {"getIsLiuhaiping", Ios, "", "iPhoneIsNeedAutoLiuhai"},
    {"sdk_getIosDevice", Ios, "morvella", "getDecie"},
    {"sdk_getIosDevice", Ios, "taskoir", "gameInit"},
    {"sdk_getIosDevice", Ios, "kiv", "getDeviceType"},
    {"sdk_getIosDevice", Ios, "jov", "getIPhoneDeviceType"},
    {"sdk_getIosDevice", Ios, "", "getDeviceKinds"},

    // A purchase: the device's address first, then the payment of the order.
    {"sdk_payFunc", Android, "", "getAndroidIP"},
    {"sdk_payFunc", Ios, "", "getIPAddress"},
    {"payOrder", Android, "qorvm", "payFuc"},
    {"payOrder", Ios, "jov", "PlayerCmd"},
    {"payOrder", Ios, "", "sdkUpdateIAPInfo"},

    // Reports.
    {"sdk_updateUserInfo", Android, "", "updateUserInfo"},
    {"sdk_reportInfo", Ios, "jov", "reportInfo"},
    {"sdk_uploadDatas", Android, "morvella", "uploadDatas"},
    {"sdk_uploadDatas", Ios, "morvella", "analyticsEvent", "eventName"},
    {"sdk_setEnterInfo", Android, "morvella", "setRoleInfo"},
    {"sdk_setEnterInfo", Ios, "morvella", "analyticsEnter"},
    {"sdk_loginSuccessUpload", Ios, "morvella", "analyticsLogin"},
    {"sdk_finishTaskUpload", Android, "morvella", "finishTask"},
    {"sdk_finishTaskUpload", Ios, "morvella", "analyticsFinishTask"},
    {"sdk_createRoleUpload", Android, "morvella", "createRoleUpload"},
    {"sdk_createRoleUpload", Ios, "morvella", "analyticsCreateRole"},
    {"reportPurchase", Android, "morvella", "uploadMDatas"},
    {"reportPurchase", Ios, "morvella", "analyticsPurchase"},
    {"reportException", Android, "", "reportException"},
    {"reportException", Ios, "", "reportException", "info"},

    // The device.
    {"sdk_copy", Android, "", "copy"},
    {"sdk_copy", Ios, "", "copyText", "info"},
    {"sdk_openUrl", Android, "", "openUrl"},
    {"sdk_openUrl", Ios, "jov", "openUrl", "line"},
    {"sdk_openUrl", Ios, "", "openUrl"},
    {"sdk_show_service", Android, "", "showService"},
    {"sdk_show_service", Ios, "", "showService", "info"},
    {"sdk_showService", Android, "", "showService"},
    {"sdk_share", Android, "", "share"},
    {"sdk_restart", Android, "", "restart"},
    {"sdk_is_in_wifi", Android, "", "isInWifi", nullptr, Value::Kind::Bool},

    // Messages as JSON texts.
    {"sendToNative", Android, "", "receiveMessage"},
    {"sendToNative", Ios, "", "receiveMessage", nullptr, {}, true},
    {"initDeviceInfo", Android, "", "getDeviceInfo", nullptr, Value::Kind::Text},
    {"initDeviceInfo", Ios, "", "getDeviceInfo", nullptr, Value::Kind::Text},
};

Value argumentsFor(const Method& method, const Value& argument) {
    if (method.platform == Ios) return method.field ? Value{{method.field, argument}} : argument;
    if (argument.is(Value::Kind::List)) return argument;
    return argument ? Value::list({argument}) : Value::list({});
}

bool isWebAddress(const std::string& url) { return url.rfind("https://", 0) == 0 || url.rfind("http://", 0) == 0; }

// The contact's address has two slots on iOS. Nothing else in it is a format.
std::string filledContact(const Value& contact) {
    std::string address = contact["url"].toText();
    size_t at = 0;
    for (const char* field : {"qq", "key"}) {
        if ((at = address.find("%@", at)) == address.npos) break;
        const std::string value = contact[field].toText();
        address.replace(at, 2, value);
        at += value.size();
    }
    return address;
}
}  // namespace

Value callPhone(std::string_view operation, const Value& argument) {
    const auto named = [&](const Method& method) { return method.operation == operation; };
    if (std::none_of(std::begin(METHODS), std::end(METHODS), named)) report({"no phone knows ", operation});
    if (!phoneLayer) return {};
    for (const Method& method : METHODS)
        if (named(method) && method.platform == platform && (method.build.empty() || method.build == FAXINGNAME))
            return phoneLayer->call({method.name, argumentsFor(method, argument), method.result, method.ofRootView});
    return {};
}

std::string commaRecord(std::initializer_list<Words> fields) {
    std::string record;
    for (const Words& field : fields) {
        if (&field != fields.begin()) record += ',';
        for (const char letter : field.text) record += letter == ',' ? "，" : std::string(1, letter);
    }
    return record;
}

void sdk_Init() { callPhone("sdk_Init"); }
void sdk_UserLogin() { callPhone("sdk_UserLogin"); }
void sdk_UserLoginOut() { callPhone("sdk_UserLoginOut"); }
void sdk_showUserCenter() { callPhone("sdk_showUserCenter"); }
void sdk_showFloatView() { callPhone("sdk_showFloatView"); }
void sdk_hideFloatView() { callPhone("sdk_hideFloatView"); }

void sdk_getChannelId() { callPhone("sdk_getChannelId"); }
void sdk_getObbPath() { callPhone("sdk_getObbPath"); }
void sdk_getIosDevice() { callPhone("sdk_getIosDevice"); }

void sdk_copy(const std::string& text) { callPhone("sdk_copy", text); }
void sdk_openUrl(const std::string& url) {
    if (isWebAddress(url)) callPhone("sdk_openUrl", url);
}
void sdk_show_service(const Value& contact) {
    const std::string url = contact["url"].toText();
    if (!isWebAddress(url)) return;
    callPhone("sdk_show_service", platform == Ios ? filledContact(contact) : url + contact["key"].toText());
}
void sdk_showService() { callPhone("sdk_showService", ""); }
void sdk_share() { callPhone("sdk_share"); }
void sdk_restart() { callPhone("sdk_restart"); }
bool sdk_is_in_wifi() { return callPhone("sdk_is_in_wifi").toBool(); }
