#include "app/guild/rally.h"

#include "app/guild/guild_widgets.h"
#include "cache/ChatCahe.h"
#include "frame/game_user_default.h"
#include "kit/share.h"

namespace {
std::string lastCallKey() { return Words{"guild_gather_", g_player.id}.text; }

struct RallyCall : Listener {
    bool awaited = false;

    RallyCall() {
        // After a reconnect, no echo comes for a call that was sent before.
        on([this](const player::MSG_PLAYER_ENTER_SECEN_RESP&) { awaited = false; });
        onAny([this](const chat::MSG_CHAT_CHANNEL_RESP& echo) {
            if (echo.returncode) awaited = false;
            const bool own = echo.chat.playerid == g_player.id && echo.chat.channel == GuildChannel;
            if (!own || echo.chat.param.empty() || !std::exchange(awaited, false)) return;
            g_showTipsById(623 /*集结令已发出*/);
            GameUserDefault::setString(lastCallKey(), std::to_string(g_server_time));
        });
    }
};

Module<RallyCall> rallyCall;
}  // namespace

bool mayRally() {
    constexpr int64_t REST = 3600;
    return g_wholeNumber(GameUserDefault::getString(lastCallKey())).value_or(0) + REST < g_server_time;
}

void rally() {
    const std::string call = g_getStrById(
        myGuild().authority == GuildLeader ? 621 /*会长%s发出集结令：公会副…*/ : 1033 /*副会长%s发出集结令：公会…*/,
        {g_player.name});
    rallyCall->awaited = true;
    g_shareMsg({{"context", call}}, ShareHero, GuildChannel, g_player.id);
}
