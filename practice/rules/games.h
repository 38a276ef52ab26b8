#pragma once
#include <utility>

#include "practice/activity.h"

// The common part of the event games. Their files in activities/ can have `tokens`, which every quick idle gives while
// the game runs, and lists of prizes: [[item, count], …].
namespace practice {

using Operated = activity::MSG_ACTIVITY_OPERATION_RESP;

// A game's stored state for the current run. T has a member `gmid`. Each run begins with T's defaults.
template <class T>
T& stateOf(const Kept<T>& kept, const Activity& act) {
    T& state = kept(act.session);
    if (state.gmid != act.gmid) state = T{act.gmid};
    return state;
}

// Both refuse the request if the game is over. playedGame is for requests that change it: the client fetches it again.
Activity runningGame(Session&, int64_t activityid);
Activity playedGame(Session&, int64_t activityid);

Amounts pairsOf(const Value& list);
std::vector<activity::ActivityReward> linesOf(const Amounts&);
Amounts quickIdleTokens(Session&);    // the `tokens` of the activities that are open to the role
size_t luck(Session&, size_t among);  // a random number from 0 to among - 1
List::Pair oneOf(Session&, const Amounts&);
int64_t paramOf(const Operated&);  // the only param of the request; refuses it if there are none or several
void mailPrizes(const Activity&, const Amounts&);
// Opens a box of a special activity. Its boxes are the rules of its file. `mask` has a bit for each opened box.
std::vector<item::Award> openBox(const Activity&, int64_t place, int64_t points, int64_t& mask);
std::vector<item::Award> noClaims(const Activity&, const Rule&, int64_t count);  // refuses: the kind has no claims
// Draws `count` times and gives the results, in order.
std::vector<item::Award> giveDraws(Session&, int64_t count, const std::function<Amounts()>& draw);
}  // namespace practice
