#pragma once

// All popups that are open make way for a battle, which would lie below them, and come back after it.
void hidePopups();
void showHiddenPopups();
