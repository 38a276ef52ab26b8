#pragma once

// The client ends when it is told to, and with its display, whatever its first thread is doing then: a driver may draw
// for ever on a display that is gone.
void endSurely();  // comes before SDL, which would only make events of the signals
void endWithDisplay(struct SDL_Window*);
bool toldToEnd();
