#pragma once
#include "frame/ui_base.h"

// What a screen still has to show once it is gone, such as what was won there: it comes to where the player is by then,
// unless he has logged out.
void showLater(Fn show);                          // in the next frame
void showAfter(const ScreenRef& other, Fn show);  // once that one has closed
