#pragma once

// How far the notch of the phone's screen reaches down, in design units. Layouts that are read from then on keep what
// has `notch="true"` clear of it. A screen so short that it has no room to spare keeps none.
inline float notchHeight = 0;
