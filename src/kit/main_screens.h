#pragma once
#include <string_view>

class Node;
class UIBase;

// Opens the main bars, the city and the chat button. Called when the player has entered the game.
void openMainScreens();
std::string_view hiddenBars(const Node& screen);  // the bars that a page's style `hides`; "" if it is no page
Node* topmostPage();                              // null when none is open
bool givesWay(const UIBase& bar);                 // true if the topmost page hides this bar
