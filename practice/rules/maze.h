#pragma once
#include "cache/MazeCache.h"
#include "practice/world.h"

namespace practice {

// The role's run through the maze, as the client gets it, and the number of merchants so far.
struct Maze : MazeRun {
    int64_t stalls = 0;
    KEEP(curlayer, maxlayer, mould, resettime, selecthero, autonum, InterfaceData, shoplist, bufflist, openpos,
         herolist, bosslist, stalls)
};

Maze& mazeOf(Session&);  // a new run, once the last one is over
}  // namespace practice
