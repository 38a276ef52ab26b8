#pragma once

// The line is back after a loss: whoever was in the game enters it again, and finds the screens that were open. On the
// login screen the account alone is logged in again.
void loginAutoEnter();
