#pragma once
#include "cache/any_record.h"
#include "tables/lineup.h"

// A player as lists show him, whichever message has named him. What the message doesn't tell is 0 or empty; id 0 is a
// computer rival who can't be looked at.
struct PlayerCard {
    int64_t id = 0;
    int64_t zoneId = 0;  // under which the cross-server modes know him
    int64_t instance = 0, serverId = 0;
    std::string instanceWord;  // in place of its number, where his server is named by a word
    int64_t level = 0, power = 0, vip = 0;
    int64_t head = 0, frame = 0, model = 0, title = 0;
    int64_t guildId = 0;
    std::string name, server, guild;
    bool own = false;  // what shows it follows the player's level, and the power of his line-up `lineup`
    int64_t lineup = MAIN_LINEUP;
};

// From any record that names a player, itself or in its `actor` or `rodeo`: readPlayer(row), readPlayer(log, "atk_").
PlayerCard readPlayer(const AnyRecord&, const char* prefix = "");
PlayerCard ownCard();
bool isMe(const PlayerCard&);                   // and not a player of another server who has the same id
std::string nameWithServer(const PlayerCard&);  // "(S2)晨羽"; the name alone where the server is not known
