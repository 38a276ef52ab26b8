#pragma once
#include <optional>

#include "platform/words.h"

class Node;

// Android's back key, and Escape: taps what closes the uppermost popup or page, once the player has seen it; from
// another place of the main bar it leads to the town, and there it asks whether to end the client. Where only its end
// leads on, as from a battle, a story or the reveal of a summon, it does nothing. A layout whose way out has a name of
// its own gives it the role "exit". What has that role and takes no taps, such as a menu that a button has unfolded,
// is hidden.
void goBack();

void askToQuit();  // a phone asks by itself

std::optional<Point> placeToTouch(const Node&);  // where a finger meets this very widget; none where others cover it
