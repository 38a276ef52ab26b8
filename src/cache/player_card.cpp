#include "cache/player_card.h"

#include "cache/player.h"
#include "platform/words.h"

PlayerCard readPlayer(const AnyRecord& whole, const char* prefix) {
    const AnyRecord record = whole.withPrefix(prefix);
    if (const auto inner = record.part({"actor", "rodeo"})) return readPlayer(*inner);
    PlayerCard card;
    card.id = record.number({"playerid", "applyerid", "roleid", "id"});
    card.zoneId = record.number({"actorid", "rodeoid"});
    card.instance = record.number({"instance", "serverinstance"});
    card.serverId = record.number({"serverid"});
    card.level = record.number({"lv"});
    card.power = record.number({"power", "fightpower", "battle_power", "powerval"});
    card.vip = record.number({"viplv"});
    card.head = record.number({"headid", "head", "configid"});
    card.frame = record.number({"frameid", "headframe", "head_frame"});
    card.model = record.number({"modelid"});
    card.title = record.number({"title"});
    card.guildId = record.number({"factionid"});
    card.name = record.text({"name", "playername"});
    card.server = record.text({"server_title", "server_flag", "servernick", "servername"});
    card.guild = record.text({"factionname"});
    if (const auto server = record.part({"srvinfo"})) {
        card.server = server->text({"flag"});
        card.instance = server->number({"instance"});
    }
    return card;
}

PlayerCard ownCard() {
    PlayerCard card = readPlayer(static_cast<const player::Player&>(g_player));
    card.vip = g_player.vipLv;
    card.server = g_player.servername;
    card.own = true;
    return card;
}

bool isMe(const PlayerCard& card) {
    const auto here = [](int64_t named, int64_t own) { return !named || named == own; };  // 0: the message has none
    return card.id == g_player.id && here(card.serverId, g_player.serverid) && here(card.instance, g_player.instance);
}

std::string nameWithServer(const PlayerCard& card) {
    return card.server.empty() ? card.name : Words{"(", card.server, ")", card.name}.text;
}
