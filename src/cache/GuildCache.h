#pragma once
#include <optional>

#include "frame/state.h"

// The player's guild, as far as every feature asks for it.
struct GuildState : Listener {
    struct {
        int64_t id = 0, authority = 0;  // 0: in no guild
        int64_t exp = 0, enliven = 0;   // balances that are counted like items
    } myGuildData;
    std::optional<int64_t> lastid;  // as of the last player update
};
extern Module<GuildState> GuildCache;
extern bool g_outGuild;        // the player has left by choice
extern bool g_is_enter_guild;  // joined from one of the guild screens: the hall opens with the guild's data
