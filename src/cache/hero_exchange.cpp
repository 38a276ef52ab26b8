#include "cache/hero_exchange.h"

#include "cache/HeroCache.h"
#include "cache/player.h"
#include "cache/roster.h"
#include "proto/prophet.h"

bool isExchangeable(const hero::Hero& hero) {
    return (hero.star == 4 || hero.star == 5) && campOf(hero) >= 1 && campOf(hero) <= 3;
}

RowOf<TAB_ProphetExchange> exchangeRow(const hero::Hero& hero) {
    int64_t last = -1;
    for (const TAB_ProphetExchange& row : g_tabSrc<TAB_ProphetExchange>())
        if (row.Race == campOf(hero) && row.Star == hero.star) last = row.id;
    return g_tab<TAB_ProphetExchange>(last);
}

void holdForExchange(int64_t heroid) {
    g_player.ready_prophet_heroid = heroid;
    for (const HeroPtr& hero : HeroCache->heroInfo)
        if (hero->id == heroid)
            hero->lock = HELD_BY_EXCHANGE;
        else if (hero->lock == HELD_BY_EXCHANGE)
            hero->lock = 0;
}

namespace {
// Releases the hero even if the page was closed before the answer.
struct ExchangeEnd : Listener {
    ExchangeEnd() {
        on([](const prophet::MSG_PROPHET_EXCHANGE_SURE_RESP&) { holdForExchange(0); });
        on([](const prophet::MSG_PROPHET_EXCHANGE_CANCEL_RESP&) { holdForExchange(0); });
    }
};

Module<ExchangeEnd> exchangeEnd;
}  // namespace
