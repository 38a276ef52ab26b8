#include "app/phone/publisher_login.h"

#include <array>
#include <tuple>

#include "app/login/UILoginMain.h"
#include "cache/account.h"
#include "cache/phone_orders.h"
#include "frame/backend.h"
#include "frame/config.h"
#include "frame/frame.h"
#include "frame/network.h"
#include "proto/login.h"

namespace {
enum LoginField {
    AppId,
    ChannelId,
    UserId,
    Token,
    NickName,
    ThirdPlatName,
    ThirdPlatUserId,
    IosTimestamp,
    // Android, build qorvm:
    Adult = IosTimestamp,
    Timestamp,
    SystemVersion,
    DeviceType,
    DeviceAddress
};

constexpr int MOST_VALIDATIONS = 5;

UILoginMain* loginScreen() { return g_manager->find<UILoginMain>("UILoginMain"); }

bool isOpen(std::initializer_list<const char*> screens) {
    return std::any_of(screens.begin(), screens.end(), [](const char* name) { return g_manager->find(name); });
}

bool isStarting() { return isOpen({"Logo", "UILoadResouse", "UIUpdate"}); }  // before the login screen
bool hasEntered() { return isOpen({"UIMainHome", "UILoading", "UITheFirst", "UIRole"}); }

// The login that the phone has reported last, in the order of its record. Until it is accepted, the present player's
// values stay in use: for his purchases and for a reconnect.
std::array<std::string, 7> reported;

void takeReported() {
    std::tie(g_sdkAppId, g_sdkChannelId, g_sdkUserId, g_sdkTokenId, g_sdkNickName, g_sdkThirdPlatName,
             g_sdkThirdPlatUserId) = std::tuple_cat(reported);
}

bool accepted = false;  // a login was accepted, and no logout was reported since

int64_t logins = 0;    // answers to earlier logins are dropped
bool covered = false;  // by the loading picture, so that the player starts no second login

void uncover() {
    if (std::exchange(covered, false) && !wayIn.leadsBack()) g_removeLoadingImg();
}

void dropLogin() {
    logins++;
    g_sdkValidated = false;
    uncover();
}

void refuse() {
    uncover();
    if (accepted && hasEntered() && g_sdkUserId == g_account) g_sdkValidated = true;  // the present player can go on
    g_openTips("登录失败，请重新登录");
}

// Returns false if the record names nobody: then the phone's login has failed.
bool takeRecord(const std::string& record) {
    if (commaField(record, UserId).empty() && commaField(record, Token).empty()) {
        refuse();
        return false;
    }
    dropLogin();
    for (size_t field = 0; field < reported.size(); field++) reported[field] = commaField(record, field);
    if (reported[ChannelId].empty()) reported[ChannelId] = "0";
    if (!hasEntered()) takeReported();
    return true;
}

void leaveForLogin(const Value& args) {
    send(login::MSG_LOGIN_BACK_REQ{});
    g_manager->backLogin(args);
}

void coverLogin() {
    if (!loginScreen()) return;
    covered = true;
    g_createLoadingImg();
}

void goOn() {
    uncover();
    takeReported();
    g_sdkValidated = accepted = true;
    if (hasEntered() && g_sdkUserId != g_account) return leaveForLogin({});  // another account, without a logout before
    UILoginMain* const login = loginScreen();
    if (!login) return;  // the start connects, and in the game a lost line comes back by itself
    NetWorkManager& network = NetWorkManager::sharedInstance();
    if (network.isConnected())
        login->sdkUserLogin(g_sdkUserId, g_sdkTokenId);
    else
        network.connect(CONNECT_IP_ADDRESS);
}

bool isAccepted(const std::string& answer) {
    const bool page = answer.find('<') != answer.npos;  // the login page of a public network may contain "success", too
    return !page && answer.find("success") != answer.npos;
}

void validate(const char* endpoint, const std::vector<QueryKey>& more = {}) {
    coverLogin();
    std::vector<QueryKey> keys = {{"app_id", reported[AppId]},
                                  {"channel_id", reported[ChannelId]},
                                  {"user_id", reported[UserId]},
                                  {"login_token", reported[Token]}};
    keys.insert(keys.end(), more.begin(), more.end());
    g_requestHttpServer(paymentAddress(endpoint) + queryOf(keys), [mine = logins](const std::string& answer) {
        if (mine == logins) {
            if (isAccepted(answer))
                goOn();
            else
                refuse();
        }
    });
}

// After a refusal it tries again, after 1, 2, 4 and 8 seconds, unless a lost connection is being restored.
void validateForUserId(int attempt) {
    coverLogin();
    const auto answered = [mine = logins, attempt](const std::string& answer) {
        if (mine != logins) return;
        if (isAccepted(answer)) {
            if (const std::string userId = commaField(answer, 1); !userId.empty()) reported[UserId] = userId;
            return goOn();
        }
        if (wayIn.leadsBack() || attempt == MOST_VALIDATIONS) return refuse();
        covered = true;
        g_createLoadingImg();
        g_manager->after(1 << (attempt - 1), [mine, attempt] {
            if (mine == logins) validateForUserId(attempt + 1);
        });
    };
    const std::string query =
        queryOf({{"app_id", reported[AppId]}, {"channel_id", reported[ChannelId]}, {"login_token", reported[Token]}});
    g_requestHttpServer(paymentAddress("validationRoleIOS") + query, answered, true);
}
}  // namespace

void sdk_UserLoginResult(const std::string& record) {
    if (!takeRecord(record)) return;
    if (FAXINGNAME != "qorvm") return validate("validationRole");
    g_sdk_phoneversion = commaField(record, SystemVersion);
    g_sdk_phoneType = commaField(record, DeviceType);
    g_sdk_ip = commaField(record, DeviceAddress);
    validate("validationRole", {{"isadult", commaField(record, Adult)}, {"timestamp", commaField(record, Timestamp)}});
}

void gameLoginBack(const std::string& record) {
    if (takeRecord(record)) validateForUserId(1);
}

void sdk_loginAppBack(const std::string& record) {
    if (!takeRecord(record)) return;
    if (g_is_ios_check) return goOn();
    validate("validationRoleIOS", {{"timestamp", commaField(record, IosTimestamp)}});
}

void sdk_LoginAppOut() {
    dropLogin();
    accepted = false;
    g_sdkTokenId.clear();
    g_sdkThirdPlatUserId.clear();
    g_passwd.clear();
    if (UILoginMain* login = loginScreen()) {
        login->switchAcount();
        if (UIBase* role = g_manager->find("UIRole")) role->closeUI();
        return;
    }
    if (isStarting()) return;
    g_createLoadingImg();
    g_manager->after(1, [] {
        g_removeLoadingImg();
        if (!loginScreen()) leaveForLogin({{"switchAcount", true}});  // else the phone has reported it twice
    });
}

static const Answer accountLeft("PublisherLogin.sdk_LoginAppOut", [](const Value&) {
    sdk_LoginAppOut();
    return Value();
});
