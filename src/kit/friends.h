#pragma once
#include "cache/player_card.h"
#include "platform/words.h"

// What a player can do with another one. Each says why where it refuses.

// Asks him to be a friend; `accepted` runs once the server has taken the application, whatever has been closed.
void applyAsFriend(const PlayerCard&, Fn accepted = nullptr);
bool withinLevelGap(const PlayerCard&);  // he is not too many levels above the player to be addressed

// A new chat window on the conversation with him, which is begun if need be. False where the level gap forbids it.
bool openPrivateChat(const PlayerCard&);
// Turns the chat window, open or not, to him: for the private-chat button of a player's card.
void turnChatTo(const PlayerCard&);
