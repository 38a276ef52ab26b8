#include "kit/later.h"

#include "cache/player.h"

static void showOnce(const ScreenRef& gone, int64_t player, const Fn& show) {
    if (g_player.id != player) return;
    if (gone) return g_manager->after(.1, [=] { showOnce(gone, player, show); });
    show();
}

void showLater(Fn show) { showAfter({}, std::move(show)); }

void showAfter(const ScreenRef& other, Fn show) {
    g_manager->after(0, [other, player = g_player.id, show = std::move(show)] { showOnce(other, player, show); });
}
