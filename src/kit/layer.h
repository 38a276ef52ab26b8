#pragma once
#include "frame/dlg_manager.h"

// The layer of an open screen. What opens there, with the same z, lies directly above it, and under whatever the player
// opens from there.
DlgManager::Layer layerOf(UIBase&);
