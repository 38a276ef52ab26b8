#pragma once
#include "platform/widgets/node.h"

// Shows a bubble with a text, which may be rich. `layout` is BubbleText or BubbleWeak. `holder` is a widget that covers
// the screen. `side` says where the bubble stands beside the point that placeBubble gets: above (1), below (2), left
// (3) or right (4). Any other side shows no bubble.
void showBubble(Node& holder, const char* layout, int64_t side, std::string_view text);
// Moves the bubble beside a point of the stage, but never beyond the screen's edge. It doesn't cover the window
// `clearOf` if there is room beside that.
void placeBubble(Node& holder, Point onStage, const Node* clearOf = nullptr);
// The guide's hand lies below and to the right of the point that it shows. Near the screen's edge it must turn:
bool turnsHandUp(Point onStage);
bool turnsHandLeft(Point onStage);
