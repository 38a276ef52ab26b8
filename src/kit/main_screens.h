#pragma once

// The main bars, the city and the chat button, once the player is in the game.
void openMainScreens();
void clearWindowsForReplay();  // the lists that a replay is asked for from close; the bars lie over it
void showChatButton();         // from the level on that its row in TAB_Source names
