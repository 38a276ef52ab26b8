#pragma once
#include "tables/summon.h"

class Node;

// The three pools of the summoning hall, and what a pull from them costs.
enum Pool : int64_t { NormalPool = 1, SeniorPool, FriendPool };

RowOf<TAB_WildCatch> poolRow(int64_t pool, bool ten);
int64_t poolItem(int64_t pool);
// In the pool's item; the senior pool asks for diamonds while fewer than `leastScrolls` are held.
List::Pair pullPrice(int64_t pool, bool ten, int64_t leastScrolls = 1);
void drawAgainCost(Node& panel, int64_t pool, bool ten);  // "held/needed" under a result

// What the summon screen does for the result screens: it makes every check and pulls from its current pool.
struct SummonHall {
    virtual ~SummonHall() = default;
    virtual void callOne() = 0;
    virtual void callTen() = 0;
};
void pullAgain(bool ten);
