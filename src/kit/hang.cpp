#include "kit/hang.h"

#include <algorithm>

void hang(Node& board, Point corner) {
    const Size own = board.wanted(), screen = board.parent->size();
    const auto within = [](float at, float length, float room) {
        constexpr float MARGIN = 16;
        return std::max(MARGIN, std::min(at, room - length - MARGIN));
    };
    board.setPosition(within(corner.x, own.width, screen.width), within(corner.y, own.height, screen.height));
}
