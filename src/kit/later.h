#pragma once
#include "frame/ui_base.h"

// For something that the player must see although its screen has closed, such as a reward. It is shown wherever he is
// then, unless he has logged out.
void showLater(Fn show);                          // in the next frame
void showAfter(const ScreenRef& other, Fn show);  // when this screen has closed
