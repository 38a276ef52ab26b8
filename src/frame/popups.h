#pragma once
#include <vector>

#include "frame/dlg_manager.h"

// The popups that modules and the frame open as well as screens. See also kit/popups.h.

namespace item {
struct Award;
}

// The reward popup, unless there is nothing to show.
void g_award(const std::vector<item::Award>&, DlgManager::Layer = DlgManager::_window);

void showPowerGain(int64_t before, int64_t now, DlgManager::Layer = DlgManager::_tips);
