#pragma once
#include "cache/ranked.h"
#include "frame/ui_base.h"
#include "proto/item.h"

// Praising the players of a ranking. The own entry, the limit and the last place that may be praised are refused on the
// spot. The answer is counted in every list, also when the screen is gone by then, and the screen is drawn again.
//     const Praise praise{.send = praiseByRank<arena::MSG_ARENA_RANK_PRAISE_REQ, arena::MSG_ARENA_RANK_PRAISE_RESP>,
//                         .lists = {&state.top, &state.ranks}, .limitRow = Praise::ARENA, .given = &state.praisednum};
//     ranks.more = [this](Node& row, const Ranked& entry) { praise.offer(*this, row, entry); };
struct Praise {
    enum Limit : int64_t { ARENA = 10001, CHAMPION, LADDER, ZONE_CHAMPION };  // rows of TAB_Thumbsup
    using Answered = std::function<void(const std::vector<item::Award>&, int64_t praisednum)>;

    std::function<bool(const Ranked&, Answered, Fn failed)> send;  // by g_submit, whose result it gives
    std::vector<std::vector<Ranked>*> lists;                       // of a state module, as is `given`
    int64_t limitRow = 0;                                          // 0: only the server limits
    int64_t* given = nullptr;
    std::function<bool(const PlayerCard&)> isMe = nullptr;  // where the player's id doesn't tell

    void offer(UIBase& screen, Node& row, const Ranked&) const;  // works the row's button of role "like"

private:
    bool isOwn(const Ranked&) const;
    bool refuses(const Ranked&) const;
    void count(int64_t place, int64_t praisednum) const;
};

// For a request that takes the place as `rank`.
template <class Request, class Answer>
bool praiseByRank(const Ranked& entry, Praise::Answered answered, Fn failed) {
    const auto take = [answered](const Answer& answer) {
        answered(answer.award, AnyRecord(answer).number({"praisednum"}));
    };
    return g_submit(Request{.rank = entry.place}, take, {.undo = std::move(failed)});
}
