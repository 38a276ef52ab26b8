#pragma once
#include "cache/ranked.h"
#include "frame/ui_base.h"
#include "proto/item.h"

// Lets the player praise others in a ranking. It refuses the player's own entry, more praises than the limit, and
// places that are too low. The answer updates all `lists`, even if the screen is closed by then, and draws the screen
// again.
//     const Praise praise{.send = praiseByRank<arena::MSG_ARENA_RANK_PRAISE_REQ, arena::MSG_ARENA_RANK_PRAISE_RESP>,
//                         .lists = {&state.top, &state.ranks}, .limitRow = Praise::ARENA, .given = &state.praisednum};
//     ranks.more = [this](Node& row, const Ranked& entry) { praise.offer(*this, row, entry); };
struct Praise {
    enum Limit : int64_t { ARENA = 10001, CHAMPION, LADDER, ZONE_CHAMPION };  // rows of TAB_Thumbsup
    using Answered = std::function<void(const std::vector<item::Award>&, int64_t praisednum)>;

    std::function<bool(const Ranked&, Answered, Fn failed)> send;  // sends with g_submit and returns its result
    std::vector<std::vector<Ranked>*> lists;  // the state module's rankings, which the answer updates
    int64_t limitRow = 0;                     // 0: only the server limits
    int64_t* given = nullptr;
    std::function<bool(const PlayerCard&)> isMe = nullptr;  // needed if ids don't tell who the player is

    void offer(UIBase& screen, Node& row, const Ranked&) const;  // sets up the row's button of role "like"

private:
    bool isOwn(const Ranked&) const;
    bool refuses(const Ranked&) const;
    void count(int64_t place, int64_t praisednum) const;
};

// A function for `send`, if the request has the place in a field `rank`.
template <class Request, class Answer>
bool praiseByRank(const Ranked& entry, Praise::Answered answered, Fn failed) {
    const auto take = [answered](const Answer& answer) {
        answered(answer.award, AnyRecord(answer).number({"praisednum"}));
    };
    return g_submit(Request{.rank = entry.place}, take, {.undo = std::move(failed)});
}
