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

constexpr Platform ANDROID = Platform::Android, IOS = Platform::Ios;
constexpr Method METHODS[] = {
    // The account.
    {"sdk_Init", ANDROID, "", "gameInit"},
    {"sdk_UserLogin", ANDROID, "", "userLogin"},
    {"sdk_UserLogin", IOS, "jov", "loginGame"},
    {"sdk_UserLogin", IOS, "", "sdkAppLogin"},
    {"sdk_UserLoginOut", ANDROID, "", "userLoginOut"},
    {"sdk_UserLoginOut", IOS, "jov", "loginGame"},
    {"sdk_UserLoginOut", IOS, "", "sdkAppLogout"},
    {"sdk_UserExit", ANDROID, "", "userExitGame"},
    {"sdk_UserExit", IOS, "", "userExit"},
    {"sdk_showUserCenter", ANDROID, "", "showUserCenter"},
    {"sdk_showUserCenter", IOS, "", "showUserCenter"},
    {"sdk_showFloatView", IOS, "", "sdkAppshowFloatView"},
    {"sdk_hideFloatView", IOS, "", "sdkApphideFloatView"},

    // The start.
    {"sdk_getChannelId", ANDROID, "", "getChannelId"},
    {"sdk_getObbPath", ANDROID, "", "getObbPath"},
    {"sdk_initBangs", ANDROID, "", "isBangs", nullptr, Value::Kind::Bool},
    {"sdk_getBangsSize", ANDROID, "", "getBangsSize", nullptr, Value::Kind::Int},
    {"getIsLiuhaiping", IOS, "jov", "iPhoneHighAuto"},
    {"getIsLiuhaiping", IOS, "", "iPhoneIsNeedAutoLiuhai"},
    {"sdk_getIosDevice", IOS, "morvella", "getDecie"},
    {"sdk_getIosDevice", IOS, "taskoir", "gameInit"},
    {"sdk_getIosDevice", IOS, "kiv", "getDeviceType"},
    {"sdk_getIosDevice", IOS, "jov", "getIPhoneDeviceType"},
    {"sdk_getIosDevice", IOS, "", "getDeviceKinds"},

    // A purchase: the device's address first, then the payment of the order.
    {"sdk_payFunc", ANDROID, "", "getAndroidIP"},
    {"sdk_payFunc", IOS, "", "getIPAddress"},
    {"payOrder", ANDROID, "qorvm", "payFuc"},
    {"payOrder", IOS, "jov", "PlayerCmd"},
    {"payOrder", IOS, "", "sdkUpdateIAPInfo"},

    // Reports.
    {"sdk_updateUserInfo", ANDROID, "", "updateUserInfo"},
    {"sdk_reportInfo", IOS, "jov", "reportInfo"},
    {"sdk_uploadDatas", ANDROID, "morvella", "uploadDatas"},
    {"sdk_uploadDatas", IOS, "morvella", "analyticsEvent", "eventName"},
    {"sdk_setEnterInfo", ANDROID, "morvella", "setRoleInfo"},
    {"sdk_setEnterInfo", IOS, "morvella", "analyticsEnter"},
    {"sdk_loginSuccessUpload", IOS, "morvella", "analyticsLogin"},
    {"sdk_finishTaskUpload", ANDROID, "morvella", "finishTask"},
    {"sdk_finishTaskUpload", IOS, "morvella", "analyticsFinishTask"},
    {"sdk_createRoleUpload", ANDROID, "morvella", "createRoleUpload"},
    {"sdk_createRoleUpload", IOS, "morvella", "analyticsCreateRole"},
    {"reportPurchase", ANDROID, "morvella", "uploadMDatas"},
    {"reportPurchase", IOS, "morvella", "analyticsPurchase"},
    {"reportException", ANDROID, "", "reportException"},
    {"reportException", IOS, "", "reportException", "info"},

    // The device.
    {"sdk_copy", ANDROID, "", "copy"},
    {"sdk_copy", IOS, "", "copyText", "info"},
    {"sdk_openUrl", ANDROID, "", "openUrl"},
    {"sdk_openUrl", IOS, "jov", "openUrl", "line"},
    {"sdk_openUrl", IOS, "", "openUrl"},
    {"sdk_show_service", ANDROID, "", "showService"},
    {"sdk_show_service", IOS, "", "showService", "info"},
    {"sdk_showService", ANDROID, "", "showService"},
    {"sdk_share", ANDROID, "", "share"},
    {"sdk_restart", ANDROID, "", "restart"},
    {"sdk_is_in_wifi", ANDROID, "", "isInWifi", nullptr, Value::Kind::Bool},

    // Messages as JSON texts.
    {"sendToNative", ANDROID, "", "receiveMessage"},
    {"sendToNative", IOS, "", "receiveMessage", nullptr, {}, true},
    {"initDeviceInfo", ANDROID, "", "getDeviceInfo", nullptr, Value::Kind::Text},
    {"initDeviceInfo", IOS, "", "getDeviceInfo", nullptr, Value::Kind::Text},
};

Value argumentsFor(const Method& method, const Value& argument) {
    if (method.platform == IOS) return method.field ? Value{{method.field, argument}} : argument;
    if (argument.is(Value::Kind::List)) return argument;
    return argument ? Value::list({argument}) : Value::list({});
}

bool isWebAddress(const std::string& url) { return url.rfind("https://", 0) == 0 || url.rfind("http://", 0) == 0; }

// A contact may be in another app. These schemes would read files, run scripts or start any part of an app.
bool isSafeContact(const std::string& url) {
    std::string scheme = url.substr(0, url.find(':'));
    for (char& letter : scheme) letter = char(tolower(uint8_t(letter)));
    const bool named = scheme.size() < url.size() &&
                       scheme.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789+-.") == scheme.npos;
    constexpr std::string_view REFUSED[] = {"", "android-app", "content", "data", "file", "intent", "javascript"};
    return named && std::find(std::begin(REFUSED), std::end(REFUSED), scheme) == std::end(REFUSED);
}

// On iOS the contact's address has two placeholders, "%@". The address is never used as a format.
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

bool sdk_show_service(const Value& contact) {
    const std::string url = contact["url"].toText();
    if (!isSafeContact(url)) return false;
    callPhone("sdk_show_service", platform == IOS ? filledContact(contact) : url + contact["key"].toText());
    return true;
}

void sdk_showService() { callPhone("sdk_showService", ""); }
void sdk_share() { callPhone("sdk_share"); }
void sdk_restart() { callPhone("sdk_restart"); }
bool sdk_is_in_wifi() { return callPhone("sdk_is_in_wifi").toBool(); }
