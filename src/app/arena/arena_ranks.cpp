#include "app/arena/arena_ranks.h"

#include "frame/frame.h"

static std::string scoreText(int64_t score) { return Words{g_getStrById(1823 /*积分：*/), score}.text; }

ArenaRanks::ArenaRanks(UIBase& screen, Node& holder, const Standing& standing, Praise praise, TextId unranked)
    : _standing(standing),
      _area(holder.add(widgetFrom("res/ccs/ArenaPages.csb", "Panel_ranks"))),
      _list(_area, unranked, scoreText) {
    _list.ownHead = false;
    _list.more = [&screen, praise](Node& row, const Ranked& entry) { praise.offer(screen, row, entry); };
    _area["Button_my_likeit"].setGrey(true);
}

ArenaRanks::ArenaRanks(UIBase& screen, Node& holder) : ArenaRanks(screen, holder, *ArenaCache, arenaPraise(), 0) {}

ArenaRanks::ArenaRanks(UIBase& screen, Node& holder, const Variant& variant)
    : ArenaRanks(screen, holder, variant.state, variant.praise(), 660 /*未上榜*/) {
    _list.look = [variant](const Ranked& row) {
        if (!variant.state.isMe(row.who)) variant.look(row.who);
    };
}

void ArenaRanks::draw() {
    const Ranked own = _standing.ownRow();
    _list.draw(_standing.ArenaRankList, &own);
}

Praise arenaPraise() {
    return {.send = praiseByRank<arena::MSG_ARENA_RANK_PRAISE_REQ, arena::MSG_ARENA_RANK_PRAISE_RESP>,
            .lists = {&ArenaCache->ArenaMaininfo, &ArenaCache->ArenaRankList},
            .limitRow = Praise::ARENA,
            .given = &ArenaCache->praisednum};
}
