#include "cache/GuildCache.h"

Module<GuildState> GuildCache;
bool g_outGuild = false, g_is_enter_guild = false;
