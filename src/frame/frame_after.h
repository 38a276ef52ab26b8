#pragma once

// Runs the next frame of the game. After a long pause, for example in the background, the clocks are right at once, but
// animations don't jump.
void frameAfter(double seconds);
