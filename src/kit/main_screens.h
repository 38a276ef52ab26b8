#pragma once
#include <string_view>

class Node;
class UIBase;

// The main bars, the city and the chat button, once the player is in the game.
void openMainScreens();
std::string_view hiddenBars(const Node& screen);  // which a page `hides` by its style; "" for what is no page
Node* topmostPage();                              // null when none is open
bool givesWay(const UIBase& bar);                 // the topmost page hides it
void showChatButton();                            // from the level on that its row in TAB_Source names
