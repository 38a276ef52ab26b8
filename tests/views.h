#pragma once
#include <string>
#include <vector>

class Node;

// All that can be seen below a widget, its red dots too: two views are the same where the player would see no
// difference. One line a widget.
using View = std::vector<std::string>;
void addView(const Node&, View&);
void addDots(const Node&, View&);  // the red ones alone, for when time has passed between the views
std::string difference(const View& before, const View& after);  // where they differ first; "" where they don't
