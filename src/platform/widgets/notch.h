#pragma once

// The height of the notch in the phone's screen, in design units. Set it before layouts are read: they keep widgets
// with `notch="true"` clear of it. On a very short screen it is 0, since there is no room to spare.
inline float notchHeight = 0;
