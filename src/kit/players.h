#pragma once
#include "cache/team.h"
#include "platform/widgets/node.h"

// Shows a player in the roles that the panel has: "head" (with frame and level), "name", "level", "power", "server"
// ("(S2)", hidden when it is not known), "guild", "title" (its plate) and "figure" (standing, as high as its holder).
// With `look`, a tap on the head or the figure runs it.
void drawPlayer(Node& panel, const PlayerCard&, Fn look = nullptr);
void drawTitle(Node& plate, int64_t title);  // a Text of style "title.plate"; hidden without a title

// Where a player was picked, which decides who is asked for his card.
enum class Among : uint8_t {
    Server,        // this one
    OtherServers,  // a cross-server list or chat: the card names his server and offers sparring alone
    Zone,          // the cross-server ladder and tournament, by zoneId
    Supreme        // the supreme competition, by zoneId, which the caller sets to the row's `id`
};
// Asks for the player's card; UIChatAdd opens with the answer. `linedes` names the line-up that it shows.
void lookAt(const PlayerCard&, Among = Among::Server, const std::string& linedes = "");

// What UIChatAdd and another's UISpace are opened with, as `data`.
struct LookedPlayer : Team {
    int64_t linetype = 1;  // for sparring
    int64_t toprank = 0;   // his best stage of the supreme competition
    bool here = false;     // on the player's own server instance
    bool toWord = false;   // picked from a cross-server list
};

std::string lastSeenText(int64_t offtime, int64_t now);  // "在线", "5分钟前", … "3月9日"; offtime 0: online
void drawLastSeen(Node& label, int64_t offtime);
