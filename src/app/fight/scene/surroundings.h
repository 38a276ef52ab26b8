#pragma once
#include "frame/dlg_manager.h"

// What happens to other screens when the line-up and battle scene is left.

void closeScenePopups();  // those that must not outlive the scene

// Opens the screen that led to the scene. The scene's arguments name it: `uifrom` (with `page`, or after a battle with
// `uifromZOrder`, `uifromParams` and `uifromZedOrder`) and `aviewbase` (with `argback`).
void returnToOpener(const Value& args, bool editOnly);

// Call this whenever the scene closes: it brings back the music, and the screens that were hidden or closed for it.
void restoreScreens();
