#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/words.h"

// The settings of a deployment. They come from one of the variants in res/config.json, chosen when the client starts.
// An address is a scheme and a host, without a "/" at the end.
extern std::string CONNECT_IP_ADDRESS;         // the game server; the version data may name another
extern std::string console_ip_address;         // the console: a web server for version data and identity checks
extern std::string console_ip_notice_address;  // notices, payment switch, resource list, communities
extern std::string sdk_ip_address;             // payments and customer service
extern std::string CONNECT_HTTP_IP_ADDRESS;    // what players write to the developers
extern int64_t IOS_CHECK_PACK_VERSION;         // iOS sends it to the console as `edition`, see docs/operators.md
extern bool NO_PRINT_LOG;                      // hides what is for developers, in the log and on the desktop's screen
extern bool SHOW_ERROR_LOG;                    // phones show reported exceptions on the screen, too

bool useConfig(std::string_view variant);    // false if there is no such variant; reports mistakes in it
void checkConfig(std::string_view variant);  // reports a missing variant, and mistakes in all variants
void useServer(const std::string& address);  // sets all the addresses above
std::string checkedAddress(std::string);     // removes a "/" at the end; logs a warning if the address isn't safe
// Whether the client may use an address that it has got from `source`. If `source` is https, the address must be https,
// too, or lead to this device.
bool mayFollow(std::string_view source, std::string_view address);

void logLine(const Words&);  // for developers
