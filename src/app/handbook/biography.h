#pragma once
#include "frame/dlg_manager.h"
#include "platform/widgets/node.h"

// The reward of a hero's biography: its icon in `slot`, a glow in `light`.
void showBiographyReward(Node& slot, Node& light, int64_t configid);
// Claims a waiting reward and shows it. `then` should redraw the screen.
void claimBiographyReward(int64_t configid, Fn then);
