#pragma once
#include "frame/dlg_manager.h"

// The layer of an open screen. A popup that opens in the same layer, with the same z, lies directly above the screen,
// and below everything that the player opens there later.
DlgManager::Layer layerOf(UIBase&);

// True if the middle of the stage belongs to this screen. Only bars and widgets that let taps through may lie over it.
bool isInFront(UIBase&);
