#pragma once
#include "frame/dlg_manager.h"

// The screens around the line-up and battle scene, when it is left.

void closeScenePopups();  // those that must not outlive it

// Whoever opened it comes back, by its arguments `uifrom` (with `page`, or `uifromZOrder`, `uifromParams` and
// `uifromZedOrder` after a battle) and `aviewbase` (with `argback`).
void returnToOpener(const Value& args, bool editOnly);

void restoreScreens();  // after every way out: what it and its openers have hidden or closed, and the music
