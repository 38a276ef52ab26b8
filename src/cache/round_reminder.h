#pragma once
#include "frame/dlg_manager.h"

// Opens a popup that reminds of a tournament's round. It waits while the player has a window before him, for as long as
// the round is about to begin; once he has closed it without going there, it stays away until tomorrow.
void remindOfRound(const std::string& screen, DlgManager::Layer = DlgManager::_window);
void declineReminder(const std::string& screen);
