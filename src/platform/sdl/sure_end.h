#pragma once

// These functions make sure that the client ends on a signal and when its display is gone. The main thread may hang at
// that moment, since a driver can block for ever on a display that is gone.
void endSurely();  // call it before SDL starts, which would only turn the signals into events
void endWithDisplay(struct SDL_Window*);
bool toldToEnd();
