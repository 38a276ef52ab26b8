#pragma once
#include "cache/endless_run.h"
#include "platform/widgets/node.h"

// What the scene shows of an endless trial while `level` is fought: the run's buff, the rewards that have piled up
// today, and the next step of the track's pass reward, which a tap claims.
void countAdventureReward(Node& layout, const infinitetrial::Track&, int64_t level);
