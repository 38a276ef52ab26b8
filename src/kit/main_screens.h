#pragma once

class UIBase;

// The main bars, the city and the chat button, once the player is in the game.
void openMainScreens();
bool givesWay(const UIBase& bar);  // to the topmost page: its style `hides` the bar
void showChatButton();             // from the level on that its row in TAB_Source names
