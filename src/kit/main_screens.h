#pragma once

// The main bars, the city and the chat button, once the player is in the game.
void openMainScreens();
void showChatButton();  // from the level on that its row in TAB_Source names
