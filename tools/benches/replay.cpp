// Frames of the replay screen and of the battle scene with nine fighters on each side, artifacts and effects, without a
// graphics card.
#include <GLES2/gl2.h>

#include "battle/battle_table.h"
#include "battle/make_battle.h"
#include "benches/bench.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "frame/state.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"
#include "tables/hero.h"
#include "tables/load.h"

// `prefix` is put before the names of the figures.
static void measure(const std::string& prefix, void (*play)(const battle::BattleData&)) {
    initLocalDatasTab();
    startClock(1700000000);
    AnyModule::restart();
    DlgManager manager;
    g_manager = &manager;
    manager.stage->setSize({720, 1280});
    BattleOptions options{1001, 6, AllFeatures};
    const auto heroes = g_tabSrc<TAB_Hero>();
    for (int64_t place = 1; place <= PLACES; place++) {
        battle::WarriorInfo warrior = makeWarrior(heroes[size_t(place * 3) % heroes.size()].id, 0, 80, place);
        warrior.max_hp = warrior.curr_hp = warrior.max_hp * 8;  // nobody falls
        (place < 10 ? options.atk : options.def).warrior.push_back(warrior);
    }
    for (battle::EntiyInfo* side : {&options.atk, &options.def}) {
        battle::WarriorInfo artifact;
        artifact.wtype = artifactType;
        artifact.configid = 1;
        side->warrior.push_back(artifact);
    }
    play(makeBattle(7, options));
    const ScreenRef screen = manager.screens.front();
    Canvas canvas;
    std::vector<double> frames, steps;
    for (int frame = 0; frame < 1800 && screen; frame++) {
        const double start = seconds();
        manager.frame(1 / 60.);
        const double stepped = seconds();
        canvas.begin({720, 1280}, 1);
        draw(manager.stage->root, canvas);
        canvas.end();
        glFinish();
        if (frame < 120) continue;
        steps.push_back((stepped - start) * 1000);
        frames.push_back((seconds() - start) * 1000);
    }
    figure((prefix + "frame_ms").c_str(), median(frames));
    figure((prefix + "step_ms").c_str(), median(steps));
    manager.cleanAll();
}

BENCH(replay) {
    measure("", [](const battle::BattleData& record) {
        g_openDlgWithName("UIFight", DlgManager::_ui, {{"battleData", getBattleData(record)}});
    });
    measure("scene_", [](const battle::BattleData& record) { playBattle(record, {.type = record.goundid}); });
}
