#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/words.h"

// What a deployment decides: one of the variants in res/config.json, chosen when the client starts. Addresses are a
// scheme and a host, with no "/" at the end.
extern std::string CONNECT_IP_ADDRESS;         // the game server; the version data may name another
extern std::string console_ip_address;         // version data and identity checks
extern std::string console_ip_notice_address;  // notices, payment switch, resource list, communities
extern std::string sdk_ip_address;             // payments and customer service
extern std::string CONNECT_HTTP_IP_ADDRESS;    // what players write to the developers
extern int64_t IOS_CHECK_PACK_VERSION;         // the edition that a store reviews
extern bool NO_PRINT_LOG;                      // nothing for developers in the log, nor on a desktop's screen
extern bool SHOW_ERROR_LOG;                    // phones show mistakes too

bool useConfig(std::string_view variant);    // false when there is none of that name; mistakes are reported
void checkConfig(std::string_view variant);  // reports that there is none of that name, and the mistakes of all
void useServer(const std::string& address);  // sets all the addresses above
std::string checkedAddress(std::string);     // without a "/" at its end; warns in the log of a remote http address
// Whether an address that `source` has named may be used: https never leads to less, except on this device.
bool mayFollow(std::string_view source, std::string_view address);

void logLine(const Words&);  // for developers
