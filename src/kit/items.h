#pragma once
#include <vector>

#include "frame/dlg_manager.h"
#include "kit/icon.h"

// Items as many screens show them.
void g_showItemNotEnough(int64_t configid, int64_t most = 0, int64_t needed = 0);
void g_openItemTip(const Node& widget, int64_t configid);  // a small board beside the widget
// The reward popup, unless there is nothing to show.
void g_award(const std::vector<item::Award>&, DlgManager::Layer = DlgManager::_window);
