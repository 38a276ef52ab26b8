#pragma once
#include "cache/any_record.h"
#include "tables/lineup.h"

// A player as lists show him, read from any message. Fields that the message lacks are 0 or empty. Id 0 is a computer
// rival, whose details can't be opened.
struct PlayerCard {
    int64_t id = 0;
    int64_t zoneId = 0;  // his id in the cross-server modes
    int64_t instance = 0, serverId = 0;
    std::string instanceWord;  // in place of `instance`, if the message names his server by a word
    int64_t level = 0, power = 0, vip = 0;
    int64_t head = 0, frame = 0, model = 0, title = 0;
    int64_t guildId = 0;
    std::string name, server, guild;
    bool own = false;  // the logged-in player: show his current level, and the current power of his line-up `lineup`
    int64_t lineup = MAIN_LINEUP;
};

// From any record with a player's fields, or with a part `actor` or `rodeo`: readPlayer(row), readPlayer(log, "atk_").
PlayerCard readPlayer(const AnyRecord&, const char* prefix = "");
PlayerCard ownCard();
bool isMe(const PlayerCard&);                   // false for a player of another server with the same id
std::string nameWithServer(const PlayerCard&);  // "(S2)晨羽"; the name alone where the server is not known
