#pragma once

class Node;

extern const Node* tappedWidget;  // the last one, which may be gone
// What the player has asked for with this button is still awaited: tapping it again does nothing.
bool isAwaitedFrom(const Node* button);
