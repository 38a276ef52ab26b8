#pragma once
#include <functional>
#include <string>

#include "frame/value.h"
#include "platform/words.h"
#include "proto/battle.h"

// A battle that the server keeps.
struct StoredBattle {
    int64_t id = 0;
    std::string instance{};  // of the server that keeps it, see instanceName; "" for the player's own
    bool ofZone = false;     // the zone keeps it, for all its servers
};

// Asks for its record. Only who has asked gets it, whatever has been closed since; `refused` runs after a refusal, a
// lost line or silence. A second tap asks once.
void fetchBattle(const StoredBattle&, std::function<void(const battle::BattleData&)> take, Fn refused = {});
// Asks for what the player wants to look at: nothing is shown any more once he has left the screen in which he has
// tapped, or has opened something else.
void fetchToShow(const StoredBattle&, std::function<void(const battle::BattleData&)> show);

// Shows it in UIFight. `back` is the screen that opens again when the player has seen it, {_cname, _args, _layer}.
void watchBattle(const StoredBattle&, const Value& back = {});
// Shows a record that is there already; `args` are UIFight's. The windows over the field close, a replay that
// is running gives way.
void playReplay(const battle::BattleData&, const Value& args = {});
