#pragma once
#include "cache/ArenaHighCache.h"
#include "cache/ZoneChampion.h"
#include "kit/praise.h"
#include "tables/common.h"
#include "tables/lineup.h"

// The champion tournament that a screen shows: with the argument `_type` that of all servers, else the server's own.
struct Variant {
    const Value type;
    const bool cross = bool(type);
    ChampionState& state = cross ? static_cast<ChampionState&>(*ZoneChampion) : *ArenaHighCache;
    const int64_t coin = cross ? ZONE_BET_COIN : BET_COIN;
    const int64_t lineup = cross ? ZONE_CHAMPION_LINEUP : CHAMPION_LINEUP;
    const RuleId rule = cross ? 37 /*跨服武道大会*/ : 18 /*武道大会*/;
    const int64_t entrants = cross ? 256 : 128;
    const int groups = cross ? 8 : 4, finalRounds = cross ? 3 : 2;

    Value args() const { return cross ? Value{{"_type", type}} : Value(); }  // for the screens that it opens
    std::string roundName(int64_t stage, int64_t round) const;
    Praise praise() const;  // in its ranking
    void look(const PlayerCard&) const;
    void replay(int64_t battle) const;

    template <class OfServer, class OfZone>
    void request() const {
        if (cross)
            g_submit(OfZone{});
        else
            g_submit(OfServer{});
    }
};
