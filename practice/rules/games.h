#pragma once
#include <utility>

#include "practice/activity.h"

// What the rules of the event games share. Their files in activities/ may have `tokens`, which every quick fight brings
// while the game runs, and lists of prizes: [[item, count], …].
namespace practice {

using Operated = activity::MSG_ACTIVITY_OPERATION_RESP;

// What a game keeps for one run; T has a `gmid`. The next run begins with T's defaults.
template <class T>
T& stateOf(const Kept<T>& kept, const Activity& act) {
    T& state = kept(act.session);
    if (state.gmid != act.gmid) state = T{act.gmid};
    return state;
}
// Both refuse when it is over. After playedGame the client is told to fetch it anew: the request changes it.
Activity runningGame(Session&, int64_t activityid);
Activity playedGame(Session&, int64_t activityid);

Amounts pairsOf(const Value& list);
std::vector<activity::ActivityReward> linesOf(const Amounts&);
size_t luck(Session&, size_t among);  // from 0
List::Pair oneOf(Session&, const Amounts&);
int64_t paramOf(const Operated&);  // the request's only one, or it is refused
void mailPrizes(const Activity&, const Amounts&);
// The boxes of a special activity are the rules of its file. `mask` tells those that are taken.
std::vector<item::Award> openBox(const Activity&, int64_t place, int64_t points, int64_t& mask);
std::vector<item::Award> noClaims(const Activity&, const Rule&, int64_t count);  // for a kind that only has operations
// What each of so many draws brings, in their order.
std::vector<item::Award> giveDraws(Session&, int64_t count, const std::function<Amounts()>& draw);
}  // namespace practice
