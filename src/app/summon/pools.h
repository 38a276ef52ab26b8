#pragma once
#include "tables/summon.h"

class Node;

// The three pools of the summoning hall, and what a pull from them costs.
enum Pool : int64_t { NormalPool = 1, SeniorPool, FriendPool };

RowOf<TAB_WildCatch> poolRow(int64_t pool, bool ten);
int64_t poolItem(int64_t pool);
// The price in the pool's item. The senior pool costs diamonds if the player has fewer than `leastScrolls` of it.
List::Pair pullPrice(int64_t pool, bool ten, int64_t leastScrolls = 1);
void drawAgainCost(Node& panel, int64_t pool, bool ten);  // "held/needed" under a result

// What the result screens call in the summoning hall. It makes all checks and pulls from its current pool.
struct SummonHall {
    virtual ~SummonHall() = default;
    virtual void callOne() = 0;
    virtual void callTen() = 0;
};

void pullAgain(bool ten);
