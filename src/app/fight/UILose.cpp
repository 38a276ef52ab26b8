#include <cstdio>

#include "app/fight/result_figure.h"
#include "cache/GuideCache.h"
#include "cache/MazeCache.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "kit/maze_fight.h"
#include "kit/openers.h"
#include "tables/fight.h"

// The defeat screen of all fight types that have none of their own, with ways to get stronger. Arguments as in
// BattleEnd. A treasure war adds `datalist`, `otherdata` and `level`; the maze adds `bossId` and `openpos` for another
// try.
class UILose : public ResultScreen {
    const Value datalist = _args["datalist"], otherdata = _args["otherdata"], level = _args["level"];
    const Value bossId = _args["bossId"], openpos = _args["openpos"];
    const bool inMaze = end.type == FIGHT_TYPE_9000;

    void onInit() override {
        keyByFightType();
        end.won = false;
        drawResult({.guard = .2, .closesItself = end.type != FIGHT_TYPE_2001});
        standBestFighter(nodes, end);
        int number = 0;
        for (const char* place : {"UICall", "UIMyHeroBag", "UIMyHeroBag", "UIMagic"})
            nodes[{"Button_fun_", ++number}].onTap([this, place] { goTo(place); });
        nodes["Button_back"].onTap([] { g_openDlgWithName("UIStronger"); });
        nodes["Button_sure"].onTap([this] { close(); });
        nodes["Button_again"].onTap([this] { fightAgain(); });
        drawUI();
        if (end.type == FIGHT_TYPE_1001) GuideCache->adviseAfterDefeat();
    }

    void leave() override {
        close();
        followUp(Leave::ForPlace);
    }

    void followUp(Leave) override {
        if (inMaze) send(maze::MSG_MAZE_OPEN_REQ{});
        tell("UIHookFunction.checkOpen");
    }

    void goTo(const char* place) {
        g_manager->leave(Leave::ForPlace);
        g_openDlgWithName(place, DlgManager::_ui);
    }

    void showFightData() override {
        if (end.table && end.type == FIGHT_TYPE_12000 && datalist.size() > 1)
            openSeries(otherdata, level);
        else
            ResultScreen::showFightData();
    }

    // --- the maze ---

    static int64_t health() {  // of the chosen hero, in hundredths of a percent
        return healthOf(orEmpty(MazeCache->MazeData.hero(MazeCache->MazeData.selecthero)));
    }

    void drawUI() override {
        const int64_t left = inMaze ? health() : 0;
        nodes["Button_again"].setVisible(left > 0 && openpos);
        nodes["Panel_hp"].setVisible(left > 0);
        nodes["Panel_challage"].setVisible(inMaze && MazeCache->skipsBattles());
        if (!inMaze) return;
        char percent[32];
        snprintf(percent, sizeof percent, "%g%%", double(left) / 100);
        nodes["Text_hp"].setText(std::string(percent));
        nodes["LoadingBar_hp"].setPercent(double(left) / 100);
        nodes["Text_challage"].setText(g_getStrById(2217 /*已连续挑战%s次*/, {MazeCache->MazeData.challengeCount}));
        restartCountdown();
    }

    void fightAgain() {
        const auto defeated = [this](const maze::MSG_MAZE_SELECTPOS_RESP& answer) {
            end.setBattle(getBattleData(answer.data));
            end.award = answer.award;
            drawUI();
        };
        fightInMaze({.boss = bossId.toInt(), .cell = openpos.toInt(), .asker = *this, .showsDefeat = defeated});
    }
};
SCREEN(UILose)
KIND(UILose, Result)
SAMPLE(UILose, sampleResult(FIGHT_TYPE_1001, false))
