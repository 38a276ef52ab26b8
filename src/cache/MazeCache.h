#pragma once
#include <array>

#include "frame/frame.h"
#include "proto/maze.h"
#include "tables/global_value.h"
#include "tables/labyrinth.h"

// A layer is five rows of five cells, counted from 1 in reading order. Its bosses count from 1, too.
constexpr int64_t MAZE_CELLS = 25, CENTRE_CELL = 13, CENTRE_BOSS = 5;
constexpr int64_t FULL_HEALTH = 10000;  // health of heroes and bosses
constexpr std::array<int64_t, 5> BOSS_CELLS = {7, 9, 17, 19, CENTRE_CELL};
int64_t bossOn(int64_t cell);  // 0 if the cell has none

// The column `EventType` of TAB_LabyrinthMould.
struct MazeEvent {
    enum : int64_t { Nothing, Quiz, Chest, Coins, Buff, Potion, Poison, Summon, Key, Shop, Divination, Boss };
};

inline int64_t healthOf(const maze::MazeHero& hero) { return hero.value.size() > 1 ? hero.value[1] : 0; }
inline bool isSoldOut(const maze::Goods& goods) { return goods.limitcount != 0 && goods.buycount >= goods.limitcount; }

// One run through the maze, from the choice of its heroes to the reset.
struct MazeRun {
    int64_t curlayer = 0, maxlayer = 0, mould = 0, resettime = 0;
    int64_t selecthero = 0, autonum = 0;  // who fights next; sweeps used
    maze::Info InterfaceData;
    std::vector<maze::Goods> shoplist;
    std::vector<int64_t> bufflist, openpos;
    std::vector<maze::MazeHero> herolist;
    std::vector<maze::Boss> bosslist;

    bool isOpen(int64_t cell) const;
    bool isUncovered(int64_t cell) const;  // all its guards have fallen
    bool isLastLayer() const;
    const TAB_LabyrinthMould* eventOn(int64_t cell) const;  // null where the mould has none
    int64_t defeatedBosses() const;
    bool isCleared() const { return defeatedBosses() >= CENTRE_BOSS; }
    bool canChallenge(int64_t boss) const;  // not defeated yet; the centre boss comes after all others
    int64_t bossMonster(int64_t boss) const;
    int64_t bossHealth(int64_t boss) const;
    const maze::MazeHero* hero(int64_t id) const;  // null if it isn't in the party
    const maze::MazeHero* strongestAlive() const;  // null when all have fallen
    RowOf<TAB_LabyrinthGoal> nextGoal() const { return g_tab<TAB_LabyrinthGoal>(InterfaceData.rewardindex + 1); }
    int64_t sweepsLeft() const { return globalValue(MAZE_SWEEPS) - autonum; }
};

// The rows of TAB_Island.
enum IslandMode : int64_t { MazeMode = 1, ChaosMode, ReverseMode };
bool isBossDay(int64_t time);   // the dimensional boss comes on Tuesdays, Thursdays and Saturdays
bool isBossTime(int64_t time);  // on such a day, between the boss's two hours

inline void reloadMaze() { g_submit(maze::MSG_MAZE_OPEN_REQ{}); }  // the old board stays until the answer
// While this is true, the board doesn't show the player's last action yet.
inline bool isMazeReloading() { return g_isPending<maze::MSG_MAZE_OPEN_REQ>(); }

// The run through the maze, and the red dots of the island.
struct MazeState : Listener {
    struct Data : MazeRun {
        int64_t challengeCount = 0, selectbossid = 0;  // battles in a row against the boss `selectbossid`
        std::string enemy_name;
        int64_t worldbossCount = 0;  // attempts left at the dimensional boss
    } MazeData;

    MazeState();
    void initMazeData(const maze::MSG_MAZE_OPEN_RESP&);
    bool offersSweep() const;
    bool skipsBattles() const;  // kept on the device
    void setSkipsBattles(bool) const;

    bool reddotIsland() const;
    bool reddotMaze() const;
    bool reddotChaos() const;
    bool reddotReverse() const;
    bool awardBoxRot() const;
    bool changeRot() const;

private:
    bool _known = false;  // the run has arrived from the server

    template <class... Answers>
    void reloadAfter() {
        (on([](const Answers&) { reloadMaze(); }), ...);
    }
};

extern Module<MazeState> MazeCache;
