#pragma once
#include "proto/hero.h"
#include "tables/summon.h"

// The hero exchange of the dimension summon. The offered hero is locked until the player accepts or refuses the result.
constexpr int64_t HELD_BY_EXCHANGE = 2;  // a hero's `lock`

bool isExchangeable(const hero::Hero&);  // by its camp and its stars
RowOf<TAB_ProphetExchange> exchangeRow(const hero::Hero&);
void holdForExchange(int64_t heroid);  // and releases the previous hero; 0: only releases
