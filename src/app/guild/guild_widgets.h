#pragma once
#include "cache/GuildCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "tables/guild.h"

// What the guild's screens share.

inline const MyGuild& myGuild() { return GuildCache->myGuildData; }
inline const TAB_GuildAuthority& myRights() { return *g_tab<TAB_GuildAuthority>(myGuild().authority); }
inline std::string_view postName(int64_t post) { return g_tab<TAB_GuildAuthority>(post)->s_AuthName; }
Words badgePicture(int64_t badge);

int64_t guildNameLength(std::string_view name);  // a Chinese character counts 1, two others count 1
bool checkGuildName(const std::string& name);    // tells the player what is wrong with it

// Closes a screen that may be the open tab of the main bar; the city takes its place then.
void leaveGuildTab(UIBase&);

// Draws a member's head and key figures on a card. `memberArgument` passes the member to a popup.
void drawMemberCard(Node& card, const faction::Member&);
inline Value memberArgument(const faction::Member& member) { return std::make_shared<faction::Member>(member); }
Value sampleMember();
