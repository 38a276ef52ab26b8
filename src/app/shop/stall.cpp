#include "app/shop/stall.h"

void addStall(Node& place, const char* board) {
    place.add(widgetFrom("res/ccs/ShopStall.csb", "Panel_stall"))["Text_board"].setText(board);
}

void unfold(Node& cell) {
    constexpr int UNFOLDING = 1;
    cell.stop(UNFOLDING);
    cell.setAnchor(.5f, .5f).setScale(0, 1).run(scaleTo(1, 1, .3), UNFOLDING);
}
