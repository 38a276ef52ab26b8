#pragma once
#include "frame/ui_base.h"
#include "proto/maze.h"

// A challenge of the maze's boss `boss` on `cell`. If the player skips battles, one call fights up to five times, until
// the boss or the hero is dead. When it is decided, the screen `asker` closes. With `showsDefeat` it stays open after a
// defeat, and shows that itself.
struct MazeChallenge {
    int64_t boss = 0, cell = 0;
    ScreenRef asker;
    std::function<void(const maze::MSG_MAZE_SELECTPOS_RESP&)> showsDefeat;  // if the asker is still open
};

void fightInMaze(const MazeChallenge&);
