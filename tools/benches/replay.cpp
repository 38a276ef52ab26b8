// Frames of the replay screen with nine fighters on each side, artifacts and effects, without a graphics card.
#include <GLES2/gl2.h>

#include "battle/battle_table.h"
#include "battle/make_battle.h"
#include "benches/bench.h"
#include "frame/frame.h"
#include "frame/state.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"
#include "tables/hero.h"
#include "tables/load.h"

BENCH(replay) {
    initLocalDatasTab();
    startClock(1700000000);
    AnyModule::restart();
    DlgManager manager;
    g_manager = &manager;
    manager.stage->setSize({720, 1280});
    BattleOptions options{1001, 6, AllFeatures};
    const auto heroes = g_tabSrc<TAB_Hero>();
    for (int64_t place = 1; place <= places; place++) {
        battle::WarriorInfo warrior = makeWarrior(heroes[size_t(place * 3) % heroes.size()].id, 0, 80, place);
        warrior.max_hp = warrior.curr_hp = warrior.max_hp * 8;  // nobody falls
        (place < 10 ? options.atk : options.def).warrior.push_back(warrior);
    }
    for (battle::EntiyInfo* side : {&options.atk, &options.def}) {
        battle::WarriorInfo artifact;
        artifact.wtype = artifactType, artifact.configid = 1;
        side->warrior.push_back(artifact);
    }
    g_openDlgWithName("UIFight", DlgManager::_ui, {{"battleData", getBattleData(makeBattle(7, options))}});
    Canvas canvas;
    std::vector<double> frames, steps;
    for (int frame = 0; frame < 1800 && manager.find("UIFight"); frame++) {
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
    figure("frame_ms", median(frames));
    figure("step_ms", median(steps));
    manager.cleanAll();
}
