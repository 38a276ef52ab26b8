#pragma once
#include "cache/player_card.h"
#include "platform/words.h"

// What the player can do with another player. If a function refuses, it tells him why.

// Sends a friend request. `accepted` is called when the server has taken it, even if the screen is closed by then.
void applyAsFriend(const PlayerCard&, Fn accepted = nullptr);
bool withinLevelGap(const PlayerCard&);  // false if the other one's level is too high to write to him

// Opens the chat window anew, on the conversation with this player. Returns false if his level is too high.
bool openPrivateChat(const PlayerCard&);
// Switches the chat window to this player, and opens it if needed. For the private-chat button of a player's card.
void turnChatTo(const PlayerCard&);
