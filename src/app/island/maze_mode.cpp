#include "cache/MazeCache.h"
#include "cache/PlayerCache.h"
#include "frame/gains.h"
#include "kit/fight_mode.h"

// A battle in the maze, which is handed over with `bossId` and `openpos` among its other data. One hero fights there.
class MazeFight : public FightMode {
    using FightMode::FightMode;

    std::vector<LinePage> pages() const override {
        lineup::Lineup alone = PlayerState::getEmptyLine(scene.line_type);
        alone.heroid[4] = MazeCache->MazeData.selecthero;
        return {{alone}};
    }

public:
    static void showResult(const RunningBattle& battle, bool watched) {
        constexpr int64_t LAST_BOSS = 5;
        const Value& cell = battle.otherData;
        const Value record = battle.endRecord().with("bossId", cell["bossId"]).with("openpos", cell["openpos"]);
        const bool boardShown = g_manager->find("UIMaze");
        if (watched || boardShown) reloadMaze();
        if (!watched) return battle.won() ? showWinOrLose(battle, watched) : showLose(battle, record);
        if (battle.won()) g_award(battle.award);
        if (!boardShown) return;
        if (battle.won())
            g_showTipsById(
                cell["bossId"].toInt() == LAST_BOSS ? 1773 /*恭喜通关本层迷宫！*/ : 1666 /*战斗胜利，守卫倒下了*/);
        else
            showLose(battle, record.with("fight_des", ""));
    }
};
FIGHT_MODE(MazeFight, FIGHT_TYPE_9000)
