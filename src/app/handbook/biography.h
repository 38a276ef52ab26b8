#pragma once
#include "frame/dlg_manager.h"
#include "platform/widgets/node.h"

// The reward of a hero's biography: its icon in `slot`, a glow in `light`.
void showBiographyReward(Node& slot, Node& light, int64_t configid);
// Claims it while it waits, and shows it on that layer; `then` is for the screen to draw again.
void claimBiographyReward(int64_t configid, DlgManager::Layer, Fn then);
