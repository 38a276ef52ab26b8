#include <cstdio>

#include "app/fight/result_figure.h"
#include "cache/GuideCache.h"
#include "cache/MazeCache.h"
#include "cache/fight.h"
#include "frame/frame.h"
#include "kit/openers.h"
#include "proto/maze.h"
#include "tables/fight.h"

// The defeat of all fight types that have no screen of their own, with the ways to get stronger; see BattleEnd. A
// treasure war adds `datalist`, `otherdata` and `level`; the maze `bossId` and `openpos`, with which it is tried again.
class UILose : public ResultScreen {
    const Value datalist = _args["datalist"], otherdata = _args["otherdata"], level = _args["level"];
    const Value bossId = _args["bossId"], openpos = _args["openpos"];
    const bool inMaze = end.type == FIGHT_TYPE_9000;
    int fightnum = 0;  // since the last tap on the retry button

    void onInit() override {
        for (const char* field : {"appearanceData", "fightdata", "position", "planewar_g_type"}) _args.ignore(field);
        keyByFightType();
        end.won = false;
        drawResult({.guard = .2, .closesItself = end.type != FIGHT_TYPE_2001});
        standBestFighter(nodes, end);
        int number = 0;
        for (const char* place : {"UICall", "UIMyHeroBag", "UIMyHeroBag", "UIMagic"})
            nodes[{"Button_fun_", ++number}].onTap([this, place] { goTo(place); });
        nodes["Button_back"].onTap([] { g_openDlgWithName("UIStronger"); });
        nodes["Button_sure"].onTap([this] { close(); });
        nodes["Button_again"].onTap([this] {
            if (!isAwaiting<maze::MSG_MAZE_SELECTPOS_REQ>()) fightnum = 0;
            fightAgain();
        });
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

    static bool fightsOn() { return MazeCache->skipsBattles(); }
    static int64_t health() {  // of the chosen hero, in hundredths of a percent
        return healthOf(orEmpty(MazeCache->MazeData.hero(MazeCache->MazeData.selecthero)));
    }
    void drawUI() override {
        const int64_t left = inMaze ? health() : 0;
        nodes["Button_again"].setVisible(left > 0 && openpos);
        nodes["Panel_hp"].setVisible(left > 0);
        nodes["Panel_challage"].setVisible(inMaze && fightsOn());
        if (!inMaze) return;
        char percent[32];
        snprintf(percent, sizeof percent, "%g%%", double(left) / 100);
        nodes["Text_hp"].setText(std::string(percent));
        nodes["LoadingBar_hp"].setPercent(double(left) / 100);
        nodes["Text_challage"].setText(g_getStrById(2217 /*挑战次数：%s*/, {MazeCache->MazeData.challengeCount}));
        restartCountdown();
    }
    void fightAgain() {
        submit(maze::MSG_MAZE_SELECTPOS_REQ{.openpos = openpos.toInt(), .val = bossId.toInt()},
               [this](const maze::MSG_MAZE_SELECTPOS_RESP& answer) {
                   if (fightsOn())
                       skip(answer);
                   else
                       watch(answer);
               },
               {.alone = true});
    }
    void skip(const maze::MSG_MAZE_SELECTPOS_RESP& answer) {
        constexpr int FIGHTS_PER_TAP = 5;
        MazeCache->MazeData.challengeCount++;
        if (answer.data.returncode == 1) return close();
        if (++fightnum < FIGHTS_PER_TAP && health() > 0) return fightAgain();
        end.setBattle(getBattleData(answer.data));
        end.award = answer.award;
        drawUI();
    }
    void watch(const maze::MSG_MAZE_SELECTPOS_RESP& answer) {
        close();
        playBattle(answer.data, {.type = FIGHT_TYPE_9000,
                                 .rival = MazeCache->MazeData.enemy_name,
                                 .description = answer.data.def.name,
                                 .award = answer.award,
                                 .more = otherdata.with("bossId", bossId).with("openpos", openpos)});
    }
};
SCREEN(UILose)
SAMPLE(UILose, sampleResult(FIGHT_TYPE_1001, false))
