// Plays a made-up battle and prints all that a screen would show, with its time:
//     battle --seed 7 --speed 3 --rules scene|replay|prologue --from ROUND,VOLLEY
// For the prologue the seed is the number of its battle, 1 to 3. With --window as the last word it is watched instead.
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string>

#include "battle/battle_log.h"
#include "battle/battle_player.h"
#include "battle/make_battle.h"
#include "battle/prologue.h"
#include "frame/frame.h"
#include "frame/state.h"
#include "platform/paint/canvas.h"
#include "platform/sdl/window.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"
#include "tables/load.h"

static int watch(const std::shared_ptr<BattleTable>& battle) {
    Window window("battle");
    if (!window.open()) {
        fprintf(stderr, "There is no display: set DISPLAY\n");
        return 1;
    }
    startClock(1700000000);
    AnyModule::restart();
    DlgManager manager;
    g_manager = &manager;
    manager.stage->setSize(window.size());
    g_openDlgWithName("UIFight", DlgManager::_ui, {{"battleData", battle}});
    Canvas canvas(Canvas::To::Window);
    while (window.read(*manager.stage) && manager.find("UIFight")) {
        manager.frame(1 / 60.);
        canvas.begin(manager.stage->size(), window.density());
        draw(manager.stage->root, canvas);
        window.show(canvas.end());
    }
    manager.cleanAll();
    return 0;
}

int main(int count, char** arguments) {
    uint64_t seed = 7;
    int speed = 1;
    const BattleRules* rules = &replayRules;
    BattlePosition from;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string name = arguments[i], value = arguments[i + 1];
        if (name == "--seed") seed = strtoull(value.c_str(), nullptr, 10);
        if (name == "--speed") speed = atoi(value.c_str());
        if (name == "--rules") rules = value == "scene" ? &sceneRules : value == "prologue" ? &prologueRules : rules;
        if (name == "--from") sscanf(value.c_str(), "%ld,%ld", &from.round, &from.volley);
    }
    initLocalDatasTab();
    const auto battle = rules == &prologueRules ? prologueBattle(int64_t(seed))
                                                : getBattleData(makeBattle(seed, {1001, 12, AllFeatures}));
    if (!strcmp(arguments[count - 1], "--window")) return watch(battle);
    const BattlePlayer* playing = nullptr;
    BattleLog log([&](const std::string& line) { printf("%7.2f  %s\n", playing->now(), line.c_str()); });
    BattlePlayer player(battle, *rules, log);
    playing = &player;
    player.setSpeed(speed);
    player.start(from);
    while (!player.over()) player.update(1. / 60);
}
