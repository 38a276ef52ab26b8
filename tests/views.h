#pragma once
#include <set>
#include <string>
#include <vector>

class Node;

// All that can be seen below a widget, its red dots too: two views are the same where the player would see no
// difference. One line a widget.
using View = std::vector<std::string>;
void addView(const Node&, View&);
void addDots(const Node&, View&);  // the red ones alone, for when time has passed between the views
std::string difference(const View& before, const View& after);  // where they differ first; "" where they don't

// For who taps through a screen: a widget that a finger can touch, of a name not tried before; null when none is left.
const Node* nextToTouch(const Node& screen, std::set<std::string>& tried);
