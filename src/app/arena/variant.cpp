#include "app/arena/variant.h"

#include "frame/frame.h"
#include "kit/players.h"
#include "kit/replay.h"

std::string Variant::roundName(int64_t stage, int64_t round) const {
    static constexpr TextId OF_GROUPS[] = {993 /*淘汰赛首轮*/, 992 /*淘汰赛*/, 991 /*决赛圈争夺*/},
                            OF_FINALS[] = {1057 /*四分之一决赛*/, 990 /*半决赛*/, 989 /*决赛*/};
    if (stage <= arena::cs_selection) return g_getStrById(1036 /*选拔赛第%s轮*/, {round});
    if (stage == arena::cs_eliminate) return g_getStrById(OF_GROUPS[within(round, 1, 3) - 1]);
    return g_getStrById(OF_FINALS[within(round, 1, finalRounds) + 2 - finalRounds]);
}

Praise Variant::praise() const {
    return {.send = cross
                        ? praiseByRank<zone::MSG_ZONE_CHAMP_RANK_PRAISE_REQ, zone::MSG_ZONE_CHAMP_RANK_PRAISE_RESP>
                        : praiseByRank<arena::MSG_ARENA_CHAMP_RANK_PRAISE_REQ, arena::MSG_ARENA_CHAMP_RANK_PRAISE_RESP>,
            .lists = {&state.ArenaMaininfo, &state.ArenaRankList},
            .limitRow = cross ? Praise::ZONE_CHAMPION : Praise::CHAMPION,
            .given = &state.praisednum,
            .isMe = [&tournament = state](const PlayerCard& who) { return tournament.isMe(who); }};
}

void Variant::look(const PlayerCard& who) const { lookAt(who, cross ? Among::Zone : Among::Server); }

void Variant::replay(int64_t battle) const { watchBattle({.id = battle, .ofZone = cross}); }
