#pragma once
#include <vector>

#include "frame/dlg_manager.h"

// Popups that show what the player has gained. They are here because modules and src/frame open them, too. The
// functions for all other popups are in kit/popups.h.

namespace item {
struct Award;
}

// The reward popup, unless there is nothing to show.
void g_award(const std::vector<item::Award>&);

void showPowerGain(int64_t before, int64_t now, DlgManager::Layer = DlgManager::_tips);
