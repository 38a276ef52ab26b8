#pragma once
#include <optional>

#include "frame/value.h"

// The logged-in account, and what the backends say about it. Only the account's name is stored on the device.
extern std::string g_account, g_passwd;  // of the login that the server accepted
extern std::string g_ownPass;            // opens every account of the player's own game; "" on other servers
extern std::string g_id_card;            // the identity number on file
extern std::string g_server_name;
extern std::optional<int64_t> g_authentication;  // 1: identities are checked, and playing hours of minors limited

// What the phone has reported about its publisher.
extern std::string g_sdkChannelId;  // "" while it is unknown
extern std::string g_sdkUserId, g_sdkTokenId;
extern std::string g_sdkThirdPlatUserId;  // the id on the third-party platform that the account is linked to
inline std::string g_sdkAppId, g_sdkNickName, g_sdkThirdPlatName;
inline bool g_sdkValidated = false;                      // the payment backend has accepted the current login
inline std::string g_sdk_ip;                             // the device's network address
inline std::string g_sdk_phoneType, g_sdk_phoneversion;  // model and system version

extern bool g_server_is_closed;         // purchases are switched off
extern Value g_dowload_small_net_data;  // optional packs of pictures; the player gets a reward for the download
extern bool g_is_commpress_over;        // these packs are installed
