#pragma once
#include "frame/dlg_manager.h"

// Opens a popup that reminds the player of a tournament's round. While another window is open the popup waits, for up
// to a minute. After declineReminder it doesn't open again until tomorrow.
void remindOfRound(const std::string& screen, DlgManager::Layer = DlgManager::_window);
void declineReminder(const std::string& screen);
