#include "cache/phone_reports.h"

#include "cache/GuildCache.h"
#include "cache/account.h"
#include "cache/phone_orders.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/phone.h"
#include "frame/settings_file.h"
#include "platform/device/files.h"
#include "proto/analytics.h"

int64_t roleCreateTime() { return g_player.createtime ? g_player.createtime : deviceTime(); }

std::string guildNameOr(const char* none) {
    const auto& guild = GuildCache->myGuildData;
    return guild.id > 0 && !guild.name.empty() ? guild.name : none;
}

void sdk_updateUserInfo(const char* eventName) {
    if (!g_player.id) return;
    callPhone("sdk_updateUserInfo",
              commaRecord({g_player.id, g_player.name, g_serverid, g_server_name, g_player.lv, roleCreateTime(),
                           g_player.vipLv, eventName, g_player.diamond, guildNameOr("暂无公会")}));
}

void sdk_reportInfo(const char* event) {
    callPhone("sdk_reportInfo", {{"event", event},
                                 {"serverid", g_serverid},
                                 {"servername", g_server_name},
                                 {"playerid", g_player.id},
                                 {"playlevel", g_player.lv},
                                 {"playername", g_player.name},
                                 {"ext", ""}});
}

static Value androidOnly(const std::string& argument) { return platform == Platform::Android ? argument : Value(); }

void sdk_UserExit() {
    constexpr const char* EXIT_EVENT = "5";
    const Words diamonds = g_player.id ? Words(g_player.diamond) : Words("");
    callPhone("sdk_UserExit",
              androidOnly(commaRecord({g_player.id, g_player.name, g_serverid, g_server_name, g_player.lv,
                                       roleCreateTime(), g_player.medallv, EXIT_EVENT, diamonds})));
}

// --- named events ----------------------------------------------------------------------------------------------------
static bool hasAnalytics() { return platform != Platform::Desktop && FAXINGNAME == "morvella"; }

static std::string codeOf(const std::string& eventName) {  // "" if the service doesn't know the event
    if (!hasAnalytics()) return "";
    const Value codes = SettingsFile(g_getdecode("res/analytics.json")).content;
    return codes[eventName][platform == Platform::Android ? "android" : "ios"].toText();
}

void g_sdk_uploadDatasByServer(const std::string& eventName) {
    send(analytics::MSG_ANALYTICS_EVENT_REQ{.name = eventName});
}

namespace {
struct AnalyticsState : Listener {
    AnalyticsState() {
        on([](const analytics::MSG_ANALYTICS_EVENT_RESP& answer) {
            if (answer.counts) sdk_uploadDatas(answer.name);
        });
    }
};

Module<AnalyticsState> Analytics;
}  // namespace

void sdk_uploadDatas(const std::string& eventName) {
    if (const std::string code = codeOf(eventName); !code.empty()) callPhone("sdk_uploadDatas", code);
}

void sdk_setEnterInfo() {
    if (platform == Platform::Ios)
        callPhone("sdk_setEnterInfo",
                  {{"serverName", g_server_name}, {"serverId", g_serverid}, {"gameUserName", g_player.name}});
    else
        callPhone("sdk_setEnterInfo", commaRecord({g_sdkUserId, g_player.lv, g_player.name, g_server_name,
                                                   g_player.vipLv, g_serverid, guildNameOr(""), g_player.diamond}));
}

void sdk_loginSuccessUpload() {
    callPhone("sdk_loginSuccessUpload", {{"g_sdkUserId", g_sdkUserId}, {"gameUserName", g_player.name}});
}

void sdk_finishTaskUpload() { callPhone("sdk_finishTaskUpload", androidOnly(codeOf("level_9"))); }
void sdk_createRoleUpload() { callPhone("sdk_createRoleUpload", androidOnly(codeOf("create_character"))); }

// --- a paid purchase -------------------------------------------------------------------------------------------------
static std::string g_getNumberFromString(const std::string& text) {  // the last one: "shop2.gems680" gives 680
    constexpr const char* DIGITS = "0123456789";
    const std::string upToIt = text.substr(0, text.find_last_of(DIGITS) + 1);
    return upToIt.substr(upToIt.find_last_not_of(DIGITS) + 1);
}

static std::string upperCase(std::string text) {
    for (char& letter : text) letter = char(toupper(static_cast<unsigned char>(letter)));
    return text;
}

void reportPurchase() {
    if (!hasAnalytics() || g_productName.empty()) return;
    const std::string eventName = "Buy " + g_getNumberFromString(g_productName) + " golds";
    const std::string code = codeOf(eventName), amount = twoDecimals(g_amount), currency = upperCase(g_currency);
    if (code.empty()) return;
    if (platform == Platform::Ios)
        callPhone("reportPurchase", {{"eventName", code}, {"amount", amount}, {"proName", currency}});
    else
        callPhone("reportPurchase", commaRecord({code, amount, currency}));
    g_sdk_uploadDatasByServer(eventName);
}
