#include "kit/follow.h"

#include <utility>

#include "cache/held.h"
#include "cache/player.h"
#include "frame/numbers.h"
#include "frame/texts.h"
#include "frame/widgets.h"
#include "kit/amount.h"
#include "platform/widgets/node.h"
#include "tables/player.h"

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

void followGates(Node& widget, const std::function<void()>& draw) {
    const auto gates = [] { return (g_player.lv * 10'000 + g_player.worldLv) * 100'000 + g_player.svropenday; };
    follow(widget, gates, [draw](int64_t) { draw(); });
}

void showHeld(Node& text, int64_t item) {
    follow(
        text, [item] { return heldOf(item); }, [&text](int64_t held) { text.setText(g_getBigNumString(held)); });
}

void showOwnLevel(Node& screen) {
    const auto draw = [&screen](int64_t) {
        const int64_t needed = g_tab<TAB_RoleExp>(g_player.lv)->Exp;
        g_setPlayerIcon(screen["Image_head"], g_player.configid, g_player.head_frame);
        screen["Text_my_lv"].setText(levelText(g_player.lv));
        screen["LoadingBar_exp"].setPercent(percentOf(g_player.exp, needed));
        screen["Text_exp_num"].setText(progressText(g_player.exp, needed));
    };
    follow(
        screen["Text_my_lv"], [] { return int64_t(g_player.lv); }, draw);
    follow(
        screen["Text_exp_num"], [] { return int64_t(g_player.exp); }, draw);
}
