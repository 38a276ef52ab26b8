#pragma once
#include <optional>

#include "platform/words.h"

class Node;

// Android's back key, and Escape: taps what closes the uppermost popup or page; from another place of the main bar it
// leads to the town, and there it asks whether to end the client. During a battle, a guide or the
// reveal of a summon it does nothing.
void goBack();

void askToQuit();  // a phone asks by itself

std::optional<Point> placeToTouch(const Node&);  // where a finger meets this very widget; none where others cover it
