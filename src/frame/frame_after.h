#pragma once

// The next frame of the game after any pause, as in the background: the clocks are right at once, and nothing that
// moves jumps.
void frameAfter(double seconds);
