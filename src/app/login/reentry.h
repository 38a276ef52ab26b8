#pragma once

// The line is back after a loss: whoever was in the game enters it again, and finds the screens that were open. On the
// login screen the account alone is logged in again.
void loginAutoEnter();

// The account was logged in elsewhere. Until the player taps the login button, nobody logs him in: that would throw the
// other device out in turn, which would come back as well.
extern bool g_thrownOut;
