#pragma once
#include <optional>
#include <vector>

#include "cache/expedition_board.h"

// Finds the cheapest way over a grid of six-sided cells. A step along a row or a column costs 10, any other 14.
class AStar {
public:
    using Cell = expedition::Cell;
    using Grid = std::vector<std::vector<int>>;  // by rows; 0 is passable

    struct Path {
        std::vector<Cell> points;  // from the end back to the start, both included
        int cost = 0;
    };

    void init(Grid, Cell start, Cell end);  // the start may be blocked, the end may not
    std::optional<Path> searchPath();

private:
    struct Step {
        Cell cell;
        int g = 0, f = 0;  // the cost so far, and with the estimate of the rest
        int father = -1;   // in `closed`
    };

    Grid _map;
    Cell _startPoint, _endPoint;
    std::vector<Step> _open, _closed;

    bool isPassable(Cell) const;
    int diagonal(Cell) const;
    Step getMinNode();
    void offer(const Step&);
    Path buildPath(const Step& last) const;
};
