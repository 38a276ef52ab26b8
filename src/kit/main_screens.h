#pragma once

class Node;
class UIBase;

// The main bars, the city and the chat button, once the player is in the game.
void openMainScreens();
Node* topmostPage();               // the style of a page says which bars it `hides`; null when none is open
bool givesWay(const UIBase& bar);  // the topmost page hides it
void showChatButton();             // from the level on that its row in TAB_Source names
