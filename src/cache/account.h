#pragma once
#include <optional>

#include "frame/value.h"

// The logged-in account, and what the backends say of it. All of it lives in this run alone: the device keeps nothing
// but the account's name.
extern std::string g_account, g_passwd;  // of the login that the server accepted
extern std::string g_id_card;            // the identity number on file
extern std::string g_server_name;
extern std::optional<int64_t> g_authentication;  // 1: identities are checked, and minors play by the rule

// What the phone has told of its publisher.
extern std::string g_sdkChannelId;  // "" while it is unknown
extern std::string g_sdkUserId, g_sdkTokenId;
extern std::string g_sdkThirdPlatUserId;  // on the outside platform that the account is linked to
inline std::string g_sdkAppId, g_sdkNickName, g_sdkThirdPlatName;
inline bool g_sdkValidated = false;  // the payment backend has accepted this login, and it has not ended
inline std::string g_sdk_ip;         // the device's network address
inline std::string g_sdk_phoneType, g_sdk_phoneversion;  // the device, and its system

extern bool g_server_is_closed;         // nothing can be bought
extern Value g_dowload_small_net_data;  // packs of pictures that can be fetched for a reward
extern bool g_is_commpress_over;        // they are there
