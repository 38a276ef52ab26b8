#pragma once
#include "cache/team.h"
#include "platform/widgets/node.h"

// Shows a player in a panel. These roles may be missing: "head" (with frame and level), "name", "level", "power",
// "server" ("(S2)", hidden if it is not known), "guild", "title" (its plate) and "figure" (standing, as high as its
// holder). A tap on the head or the figure calls `look`.
void drawPlayer(Node& panel, const PlayerCard&, Fn look = nullptr);
void drawTitle(Node& plate, int64_t title);  // a Text of style "title.plate"; hidden without a title

// Where the player has tapped somebody. This decides which server is asked for the card.
enum class Among : uint8_t {
    Server,        // the player's own server
    OtherServers,  // a cross-server list or chat: the card shows the server, and its only action is sparring
    Zone,          // the cross-server ladder and tournament, by zoneId
    Supreme        // the supreme competition; the caller must set zoneId to the row's `id`
};
// Requests a player's card, and opens UIChatAdd with the answer. `linedes` is the caption of the line-up on it.
void lookAt(const PlayerCard&, Among = Among::Server, const std::string& linedes = "");

// The argument `data` of UIChatAdd, and of UISpace for another player.
struct LookedPlayer : Team {
    int64_t linetype = 1;  // for sparring
    int64_t toprank = 0;   // his best stage of the supreme competition
    bool here = false;     // on the player's own server instance
    bool toWord = false;   // picked from a cross-server list
};

std::string lastSeenText(int64_t offtime, int64_t now);  // "在线", "5分钟前", … "3月9日"; offtime 0: online
void drawLastSeen(Node& label, int64_t offtime);
