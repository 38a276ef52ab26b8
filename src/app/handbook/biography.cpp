#include "app/handbook/biography.h"

#include "cache/HandbookCache.h"
#include "kit/effect.h"
#include "kit/items.h"
#include "proto/item.h"
#include "tables/collection.h"

static item::Award rewardOf(int64_t configid) {
    const List first = g_tab<TAB_Biography>(configid)->u_Reward[0];
    return {.configid = first[0], .count = first[1]};
}

void showBiographyReward(Node& slot, Node& light, int64_t configid) {
    showIcon(slot, itemIcon(rewardOf(configid)));
    light.clear();
    loopEffect(light, CLAIM_GLOW);
}

void claimBiographyReward(int64_t configid, Fn then) {
    HandbookCache->claim(configid, [=] {
        then();
        g_award({rewardOf(configid)});
    });
}
