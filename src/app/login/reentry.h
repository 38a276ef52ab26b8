#pragma once

// Call this when a lost connection is back. A player who was in the game enters it again and finds the same screens. On
// the login screen only the account is logged in again.
void loginAutoEnter();

// The account has logged in on another device. This client then logs in only when the player taps the button: otherwise
// the two devices would throw each other out again and again.
extern bool g_thrownOut;
