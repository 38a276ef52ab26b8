#pragma once
#include "practice/world.h"
#include "proto/recharge.h"

namespace practice {

constexpr int64_t LIMITED_PACK = 6;                  // their `rechargetype`
std::vector<recharge::Gift> limitedPacks(Session&);  // packs that the role can buy now
void countLimitedPack(Session&, const recharge::Gift&);
}  // namespace practice
