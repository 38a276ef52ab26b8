#pragma once
#include <optional>

#include "platform/words.h"

class Node;

// Handles Android's back key, and Escape. It taps the button that closes the uppermost popup or page, if the player has
// seen that screen already. From another tab of the main bar it leads to the town, and in the town it asks whether to
// quit. During a story or the reveal of a summon it does nothing.
// If the closing button of a layout has none of the usual names, give it the role "exit". A widget of this role that
// takes no taps, such as an unfolded menu, is hidden by the key.
void goBack();

void askToQuit();  // on a phone the platform asks

std::optional<Point> placeToTouch(const Node&);  // a point where a touch reaches this widget; none if others cover it
