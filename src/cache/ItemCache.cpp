#include "cache/ItemCache.h"

#include "cache/PlayerCache.h"
#include "tables/common.h"

Player g_player;
Module<ItemState> ItemCache;

int64_t ItemState::getItemCount(int64_t configid) const {
    switch (g_tab<TAB_Item>(configid)->ItemType) {
        case 8001:
            return g_player.gold;
        case 8002:
            return g_player.diamond;
    }
    int64_t sum = 0;
    for (auto& held : itemInfo)
        if (held->configid == configid) sum += held->count;
    return sum;
}
