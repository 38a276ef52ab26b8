#pragma once
#include "kit/players.h"
#include "proto/nfriend.h"

// What the rows of the friends screen and of the search share.
inline void drawFriend(Node& row, const nfriend::Friend& player, bool mayLook = true) {
    const PlayerCard card = readPlayer(player);
    drawPlayer(row, card, mayLook ? Fn([card] { lookAt(card); }) : nullptr);
    drawLastSeen(row["Text_time"], player.offtime);
}
