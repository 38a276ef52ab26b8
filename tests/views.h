#pragma once
#include <set>
#include <string>
#include <vector>

class Node;

// Everything that can be seen in a widget, including red dots, with one line per widget. Two views are equal if a
// player would see no difference.
using View = std::vector<std::string>;
void addView(const Node&, View&);
void addDots(const Node&, View&);  // only the red dots, for views between which time has passed
std::string difference(const View& before, const View& after);  // the first difference, or "" if there is none

// Finds a widget that a finger can touch and whose name isn't in `tried`, and adds the name. Null if none is left.
const Node* nextToTouch(const Node& screen, std::set<std::string>& tried);
