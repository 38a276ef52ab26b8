#pragma once

// An officer's call to the guild copy, posted to the guild's chat. It counts as sent once the chat has echoed it.
bool mayRally();  // the last one from this device is more than an hour old
void rally();
