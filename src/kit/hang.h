#pragma once
#include "platform/widgets/node.h"

// Puts a board that belongs to a button with its bottom left corner there, or as near as the screen's edges allow.
void hang(Node& board, Point corner);
