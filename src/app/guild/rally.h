#pragma once

// An officer calls the members to the guild copy, in the guild's chat. The call counts once the chat has echoed it.
bool mayRally();  // the last call from this device is more than an hour old
void rally();
