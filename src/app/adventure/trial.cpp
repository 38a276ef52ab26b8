#include "app/adventure/trial.h"

#include "cache/TrialCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/items.h"
#include "kit/most_of_drop.h"
#include "kit/rewards.h"
#include "tables/adventure.h"

std::vector<Ranked> trialRanks(const Rankers& rankers) {
    std::vector<Ranked> rows = ranked(rankers, &ranking::Ranker::param, &ranking::Ranker::power);
    for (size_t i = 0; i < rows.size(); i++)
        if (rankers[i].index > 0) rows[i].place = rankers[i].index;
    return rows;
}

std::vector<Band> trialBands(int64_t ctype) {
    std::vector<Band> bands;
    for (const List band : g_tab<TAB_EndlessReward>(ctype)->u_RewardDrop)
        bands.push_back({band[0], band[1], mostOfDrop(band[2])});
    return bands;
}

std::vector<item::Award> stepRewards(const List& pairs) {
    std::vector<item::Award> rewards;
    for (const List::Pair& one : pairs.pairs()) rewards.push_back({.configid = one.id, .count = one.count});
    return rewards;
}

void claimNextStep(UIBase& screen, int64_t tid, Fn then) {
    g_submit(player::MSG_PLAYER_GETREWARD_REQ{.tid = tid, .rewardindex = trialPlan(tid - PLANS_BEFORE).rewardindex + 1},
             [opener = ScreenRef(screen), then](const player::MSG_PLAYER_GETREWARD_RESP& answer) {
                 if (opener) then();
                 g_award(answer.award);
             });
}
