#pragma once
#include <set>

#include "app/island/maze_widgets.h"
#include "kit/host_screen.h"

// The 25 cells of UIMaze: what they show, what a tap on them does, and those that collect themselves.
class MazeBoard {
public:
    explicit MazeBoard(HostScreen&);
    void draw();
    void showWon();  // also called when the player leaves early

private:
    HostScreen& _screen;
    Node& _nodes;
    std::array<Node*, MAZE_CELLS> _markers{};
    std::set<int64_t> _queued, _asked;  // automatic cells that wait for their turn, and for their answer
    std::set<int64_t> _refused;         // not tried again until the maze is reloaded
    int64_t _touched = 0;               // the last cell that the player has dealt with
    std::vector<item::Award> _won;
    bool _hasChallenged = false;  // a boss was challenged from this board: only then is the last layer's end announced

    Node& markerOf(int64_t cell);
    void onTouch(Node& marker, int64_t cell, Fn run);
    void drawCell(int64_t cell);
    void drawPortal(Node& marker);
    void drawBoss(Node& marker, int64_t cell);
    void drawEvent(Node& marker, const TAB_LabyrinthMould&);
    void touchEvent(const TAB_LabyrinthMould&);
    void challenge(int64_t cell);
    void takePortal();
    void queueAutomatic();
    void collect(int64_t cell);
    void cellAnswered(const maze::MSG_MAZE_SELECTPOS_RESP&);
};
