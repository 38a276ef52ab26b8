#pragma once
#include <cstdint>
#include <functional>

class Node;

// What shows something that the player has keeps to it, whatever changes that and wherever it stands: `draw` runs now,
// and again whenever `number` gives another one. Until the widget ends or follows something else.
void follow(Node& widget, std::function<int64_t()> number, std::function<void(int64_t now)> draw);

// Draws what opens with the player's level, that of the world or the server's days: now, and whenever one of these
// changes.
void followGates(Node& widget, const std::function<void()>& draw);

void showHeld(Node& text, int64_t item);  // how much of it the player has

// The player's own face, level and experience: Image_head, Text_my_lv, LoadingBar_exp and Text_exp_num.
void showOwnLevel(Node& screen);
