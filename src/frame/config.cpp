#include "frame/config.h"

#include <arpa/inet.h>

#include <algorithm>
#include <cstdio>
#include <iterator>

#include "frame/edition.h"
#include "frame/settings_file.h"
#include "platform/device/files.h"
#include "platform/net/http.h"
#include "platform/sdl/window.h"

std::string CONNECT_IP_ADDRESS, console_ip_address, console_ip_notice_address, sdk_ip_address, CONNECT_HTTP_IP_ADDRESS;
int64_t IOS_CHECK_PACK_VERSION = 0;
bool NO_PRINT_LOG = false, SHOW_ERROR_LOG = false;

static bool isEncrypted(std::string_view address) { return address.substr(0, 8) == "https://"; }

static bool staysOnDevice(std::string_view address) {
    const size_t scheme = address.find("://");
    std::string_view host = address.substr(scheme == address.npos ? 0 : scheme + 3);
    host = host.substr(0, host.find_first_of("/?#"));
    if (host.find_first_of("@\\") != host.npos) return false;  // the text before one of these isn't the host
    host = host.substr(0, host.rfind(':') == host.npos || host.back() == ']' ? host.npos : host.rfind(':'));
    in_addr number{};
    const bool loopback =
        inet_pton(AF_INET, std::string(host).c_str(), &number) == 1 && ntohl(number.s_addr) >> 24 == 127;
    return loopback || host == "localhost" || host == "[::1]";
}

std::string checkedAddress(std::string address) {
    address.erase(address.find_last_not_of('/') + 1);
    if (!isEncrypted(address) && !staysOnDevice(address))
        logLine(
            {"what is sent to ", withoutSecrets(address), " can be read on the way: it should begin with https://"});
    return address;
}

bool mayFollow(std::string_view source, std::string_view address) {
    if (!isEncrypted(source) || isEncrypted(address) || staysOnDevice(address)) return true;
    logLine({withoutSecrets(address), " is not used: what came over https leads to https only"});
    return false;
}

void useServer(const std::string& address) {
    CONNECT_IP_ADDRESS = checkedAddress(address);
    console_ip_address = console_ip_notice_address = sdk_ip_address = CONNECT_HTTP_IP_ADDRESS = CONNECT_IP_ADDRESS;
}

static constexpr std::pair<const char*, std::string*> ADDRESSES[] = {
    {"CONNECT_IP_ADDRESS", &CONNECT_IP_ADDRESS},
    {"console_ip_address", &console_ip_address},
    {"console_ip_notice_address", &console_ip_notice_address},
    {"sdk_ip_address", &sdk_ip_address},
    {"CONNECT_HTTP_IP_ADDRESS", &CONNECT_HTTP_IP_ADDRESS}};

static void checkVariant(const SettingsFile& file, std::string_view variant) {
    for (const Value::Field& given : file.content[variant].fields()) {
        const auto isOf = [&](std::initializer_list<std::string_view> names) {
            return std::find(names.begin(), names.end(), given.name) != names.end();
        };
        const auto want = [&](const char* what, std::initializer_list<Value::Kind> kinds) {
            if (std::none_of(kinds.begin(), kinds.end(), [&](Value::Kind kind) { return given.value.is(kind); }))
                file.complain({variant, given.name}, {given.name, " is to be ", what});
        };
        if (isOf({"NO_PRINT_LOG", "SHOW_ERROR_LOG"}))
            want("true or false", {Value::Kind::Bool});
        else if (isOf({"IOS_CHECK_PACK_VERSION", "narrowest"}))
            want("a number", {Value::Kind::Int, Value::Kind::Real});
        else if (isOf({"FAXINGNAME", "server"}) || std::any_of(std::begin(ADDRESSES), std::end(ADDRESSES),
                                                               [&](auto& one) { return given.name == one.first; }))
            want("a text", {Value::Kind::Text});
        else
            file.complain({variant, given.name}, {"no setting is called ", given.name});
    }
}

static bool hasVariant(const SettingsFile& file, const std::string& path, std::string_view variant) {
    if (file.content[variant]) return true;
    std::string names;
    for (const Value::Field& known : file.content.fields()) names += (names.empty() ? "" : ", ") + known.name;
    if (file.content) report({path, ": no variant ", variant, names.empty() ? "" : ", but " + names});
    return false;
}

// The installed file: an update must not lead players to another server.
static std::string configFile() { return folders.installed + "/res/config.json"; }

void checkConfig(std::string_view variant) {
    const std::string path = configFile();
    const SettingsFile file(path);
    hasVariant(file, path, variant);
    for (const Value::Field& each : file.content.fields()) checkVariant(file, each.name);
}

bool useConfig(std::string_view variant) {
    const std::string path = configFile();
    const SettingsFile file(path);
    if (!hasVariant(file, path, variant)) return false;
    checkVariant(file, variant);
    const Value& chosen = file.content[variant];
    FAXINGNAME = chosen["FAXINGNAME"].toText();
    NO_PRINT_LOG = chosen["NO_PRINT_LOG"].toBool();
    SHOW_ERROR_LOG = chosen["SHOW_ERROR_LOG"].toBool();
    IOS_CHECK_PACK_VERSION = chosen["IOS_CHECK_PACK_VERSION"].toInt();
    narrowest = float(chosen["narrowest"].toReal());
    if (const std::string address = chosen["server"].toText(); !address.empty()) useServer(address);
    for (const auto& [name, address] : ADDRESSES)
        if (chosen.has(name)) *address = checkedAddress(chosen[name].toText());
    return true;
}

void logLine(const Words& line) {
    if (NO_PRINT_LOG) return;
    printf("%s\n", line.text.c_str());
    fflush(stdout);
}
