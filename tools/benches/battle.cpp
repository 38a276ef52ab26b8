// One battle of about 36 seconds, stepped at 60 frames a second without a screen.
#include "battle/battle_player.h"
#include "battle/make_battle.h"
#include "benches/bench.h"
#include "tables/load.h"

BENCH(battle) {
    initLocalDatasTab();
    BattleView view;
    std::vector<double> times;
    double length = 0;
    for (uint64_t seed = 1; times.size() < 50 && seed < 2000; seed++) {
        const auto table = getBattleData(makeBattle(seed, {1001, 12, AllFeatures}));
        BattlePlayer player(table, replayRules, view);
        const double begun = processorSeconds();
        player.start();
        while (!player.over()) player.update(1. / 60);
        const double took = processorSeconds() - begun;
        if (player.now() < 34 || player.now() > 38) continue;
        length += player.now();
        times.push_back(took * 1000);
    }
    figure("battle_ms", median(times));
    figure("battle_seconds", length / double(times.size()));
}
