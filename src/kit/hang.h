#pragma once
#include "platform/widgets/node.h"

// Moves a small board, such as the menu of a button. Its lower left corner stands at `corner`, or as near to it as the
// screen's edges allow.
void hang(Node& board, Point corner);
