#include "kit/follow.h"

#include <utility>

#include "cache/held.h"
#include "frame/texts.h"
#include "platform/widgets/node.h"

void follow(Node& widget, std::function<int64_t()> number, std::function<void(int64_t)> draw) {
    constexpr int FOLLOWING = 0xF0110;
    widget.stop(FOLLOWING);
    int64_t shown = number();
    draw(shown);
    const auto look = [number = std::move(number), draw = std::move(draw), shown]() mutable {
        if (const int64_t now = number(); std::exchange(shown, now) != now) draw(now);
    };
    widget.every(0, look, FOLLOWING);
}
void showHeld(Node& text, int64_t item) {
    follow(
        text, [item] { return heldOf(item); }, [&text](int64_t held) { text.setText(g_getBigNumString(held)); });
}
