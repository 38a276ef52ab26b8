#pragma once
#include <functional>
#include <string>

#include "frame/value.h"
#include "platform/words.h"
#include "proto/battle.h"

// A battle whose record is stored on a server.
struct StoredBattle {
    int64_t id = 0;
    std::string instance{};  // of the server that keeps it, see instanceName; "" for the player's own
    bool ofZone = false;     // stored by the zone, for all its servers
};

// Requests the record of a battle. `take` is called even if the player has left the screen by then. `refused` is called
// if the request fails or stays unanswered. While it is pending, a second tap sends nothing.
void fetchBattle(const StoredBattle&, std::function<void(const battle::BattleData&)> take, Fn refused = {});
// Requests the record of a battle that the player wants to look at. `show` isn't called if he has left the screen where
// he tapped, or has opened something else.
void fetchToShow(const StoredBattle&, std::function<void(const battle::BattleData&)> show);

// Requests a battle and plays it in UIFight. After the replay the screen `back` opens again, {_cname, _args, _layer}.
void watchBattle(const StoredBattle&, const Value& back = {});
// Plays a record that the client has already. `args` are more arguments of UIFight. It closes the windows that would
// cover the field, and a replay that is running.
void playReplay(const battle::BattleData&, const Value& args = {});
