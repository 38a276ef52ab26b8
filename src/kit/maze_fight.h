#pragma once
#include "frame/ui_base.h"
#include "proto/maze.h"

// A challenge of the maze's boss `boss`, which stands on `cell`. Where battles are skipped a tap fights up to five
// times, until the boss or the hero falls. The battle outlives the screen that asks: that closes when the battle is
// decided, or shows a defeat itself.
struct MazeChallenge {
    int64_t boss = 0, cell = 0;
    ScreenRef asker;
    std::function<void(const maze::MSG_MAZE_SELECTPOS_RESP&)> showsDefeat;  // while the asker is open
};
void fightInMaze(const MazeChallenge&);
