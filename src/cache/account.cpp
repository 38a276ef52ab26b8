#include "cache/account.h"

std::string g_account, g_passwd, g_ownPass, g_id_card, g_server_name;
std::optional<int64_t> g_authentication;
std::string g_sdkChannelId, g_sdkUserId, g_sdkTokenId, g_sdkThirdPlatUserId;
bool g_server_is_closed = false, g_is_commpress_over = false;
Value g_dowload_small_net_data;
