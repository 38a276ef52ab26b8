#pragma once
#include <cstdint>
#include <functional>

class Node;

// Keeps a widget up to date with a number, such as a balance. Calls `draw` now, and again whenever `number` gives
// another value. It ends with the widget, or when the widget follows something else.
void follow(Node& widget, std::function<int64_t()> number, std::function<void(int64_t now)> draw);

// Keeps a widget up to date that shows what unlocks over time. Calls `draw` now, and whenever the player's level, the
// world's level or the number of the server's days has changed.
void followGates(Node& widget, const std::function<void()>& draw);

void showHeld(Node& text, int64_t item);  // how many of the item the player has; stays up to date

// Shows the player's own picture, level and experience in Image_head, Text_my_lv, LoadingBar_exp and Text_exp_num.
void showOwnLevel(Node& screen);
