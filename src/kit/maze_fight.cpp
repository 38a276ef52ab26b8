#include "kit/maze_fight.h"

#include "cache/MazeCache.h"
#include "cache/fight.h"
#include "cache/victory.h"
#include "frame/gains.h"
#include "kit/openers.h"
#include "tables/fight.h"

using namespace maze;

static void watch(const MazeChallenge& of, const MSG_MAZE_SELECTPOS_RESP& answer) {
    of.asker->close();
    playBattle(answer.data, {.type = FIGHT_TYPE_9000,
                             .rival = MazeCache->MazeData.enemy_name,
                             .description = answer.data.def.name,
                             .award = answer.award,
                             .more = {{"bossId", of.boss}, {"openpos", of.cell}}});
}

static void showOutcome(const MazeChallenge& of, const MSG_MAZE_SELECTPOS_RESP& answer) {
    const bool won = isWon(answer.data);
    if (!won && of.asker && of.showsDefeat) return of.showsDefeat(answer);
    of.asker->close();
    if (!won)
        showDefeat(
            answer.data,
            {.rival = MazeCache->MazeData.enemy_name, .award = answer.award, .boss = of.boss, .position = of.cell});
    else if (!g_manager->find("UIMaze"))  // the open board shows the reward itself
        g_award(answer.award);
}

static void challenge(const MazeChallenge& of, int fight) {
    const auto fought = [=](const MSG_MAZE_SELECTPOS_RESP& answer) {
        constexpr int FIGHTS_PER_TAP = 5;
        MazeState::Data& run = MazeCache->MazeData;
        if (answer.data.sceneid <= 0) return;
        run.challengeCount++;
        if (!MazeCache->skipsBattles()) return watch(of, answer);
        const bool won = isWon(answer.data), stands = healthOf(orEmpty(run.hero(run.selecthero))) > 0;
        const bool goesOn = !won && stands && of.asker && fight < FIGHTS_PER_TAP;
        if (goesOn)
            challenge(of, fight + 1);
        else
            showOutcome(of, answer);
    };
    g_submit(MSG_MAZE_SELECTPOS_REQ{.openpos = of.cell, .val = of.boss}, fought, {.alone = true, .costs = true});
}

void fightInMaze(const MazeChallenge& of) { challenge(of, 1); }
