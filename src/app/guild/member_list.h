#pragma once
#include "cache/GuildCache.h"

// The player first, then a leader under impeachment, those online and those away, each by post.
std::vector<faction::Member> listedMembers(const MyGuild&, int64_t playerid);

// What an absent leader's row says in place of when he was last seen.
struct LeaderNote {
    std::string text;
    bool canImpeach = false;
};

std::optional<LeaderNote> leaderNote(const MyGuild&, const faction::Member&, int64_t now);
