#include "app/expedition/AStar.h"

#include <algorithm>

static constexpr int STRAIGHT = 10, DIAGONAL = 14;

void AStar::init(Grid grid, Cell start, Cell end) {
    _map = std::move(grid);
    _startPoint = start;
    _endPoint = end;
    _open.clear();
    _closed.clear();
}

std::optional<AStar::Path> AStar::searchPath() {
    if (!isPassable(_endPoint)) return {};
    _open.push_back({_startPoint});
    while (!_open.empty()) {
        const Step step = getMinNode();
        if (step.cell == _endPoint) return buildPath(step);
        _closed.push_back(step);
        for (const Cell next : expedition::neighboursOf(step.cell)) {
            if (!isPassable(next)) continue;
            const int g = step.g + (next.row != step.cell.row && next.col != step.cell.col ? DIAGONAL : STRAIGHT);
            offer({next, g, g + diagonal(next), int(_closed.size()) - 1});
        }
    }
    return {};
}

bool AStar::isPassable(Cell cell) const {
    const size_t row = size_t(cell.row - 1), col = size_t(cell.col - 1);
    return row < _map.size() && col < _map[row].size() && _map[row][col] == 0;
}

int AStar::diagonal(Cell cell) const {
    const int rows = std::abs(cell.row - _endPoint.row), cols = std::abs(cell.col - _endPoint.col);
    const int both = std::min(rows, cols);
    return (rows + cols - 2 * both) * STRAIGHT + both * DIAGONAL;
}

AStar::Step AStar::getMinNode() {
    const auto least = std::min_element(_open.begin(), _open.end(), [](auto& a, auto& b) { return a.f < b.f; });
    const Step step = *least;
    _open.erase(least);
    return step;
}

// No step lowers the estimate by more than it costs, so there is never a cheaper way to a closed cell.
void AStar::offer(const Step& step) {
    const auto same = [&](const Step& other) { return other.cell == step.cell; };
    if (std::any_of(_closed.begin(), _closed.end(), same)) return;
    const auto known = std::find_if(_open.begin(), _open.end(), same);
    if (known == _open.end())
        _open.push_back(step);
    else if (known->f > step.f)
        *known = step;
}

AStar::Path AStar::buildPath(const Step& last) const {
    Path path{{last.cell}, last.g};
    for (int at = last.father; at >= 0; at = _closed[size_t(at)].father)
        path.points.push_back(_closed[size_t(at)].cell);
    return path;
}
