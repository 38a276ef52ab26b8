#pragma once
#include "platform/widgets/node.h"

// Shows a bubble of the layout BubbleText or BubbleWeak in `holder`, which covers the screen: above (`side` 1), below
// (2), left (3) or right (4) of a place on the stage. Any other side shows none. The text may be rich.
void showBubble(Node& holder, const char* layout, int64_t side, std::string_view text);
void placeBubble(Node& holder, Point onStage, const Node* clearOf = nullptr);  // never over the screen's edge
// The hand whose finger points there lies below and to the right of its tip; at the screen's edges it turns.
bool turnsHandUp(Point onStage);
bool turnsHandLeft(Point onStage);
