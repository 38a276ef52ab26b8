#include "cache/MazeCache.h"

#include "cache/TreasureCache.h"
#include "cache/player.h"
#include "cache/town_dots.h"
#include "frame/game_user_default.h"
#include "proto/dimensional.h"
#include "tables/global_value.h"
#include "tables/island.h"

using namespace maze;

Module<MazeState> MazeCache;
static const TownDot townDot("Button_vestiges", [] { return MazeCache->reddotIsland(); });

int64_t bossOn(int64_t cell) {
    const auto found = std::find(BOSS_CELLS.begin(), BOSS_CELLS.end(), cell);
    return found == BOSS_CELLS.end() ? 0 : found - BOSS_CELLS.begin() + 1;
}

static bool hasFallen(const MazeRun& run, int64_t boss) {
    return boss >= 1 && boss <= CENTRE_BOSS && run.isOpen(BOSS_CELLS[size_t(boss - 1)]);
}

bool MazeRun::isOpen(int64_t cell) const { return std::count(openpos.begin(), openpos.end(), cell) > 0; }
bool MazeRun::isLastLayer() const { return curlayer == int64_t(g_tabSrc<TAB_LabyrinthMap>().size()); }

bool MazeRun::isUncovered(int64_t cell) const {
    for (const TAB_LabyrinthMonster& guards : g_tabSrc<TAB_LabyrinthMonster>())
        if (guards.Place == cell)
            return std::all_of(guards.u_Monster.begin(), guards.u_Monster.end(),
                               [this](int64_t boss) { return hasFallen(*this, boss); });
    return false;
}

const TAB_LabyrinthMould* MazeRun::eventOn(int64_t cell) const {
    const TAB_LabyrinthMould* last = nullptr;
    for (const TAB_LabyrinthMould& row : g_tabSrc<TAB_LabyrinthMould>())
        if (row.Mould == mould && row.Place == cell) last = &row;
    return last;
}

int64_t MazeRun::defeatedBosses() const {
    return std::count_if(BOSS_CELLS.begin(), BOSS_CELLS.end(), [this](int64_t cell) { return isOpen(cell); });
}

bool MazeRun::canChallenge(int64_t boss) const {
    if (boss < 1 || boss > CENTRE_BOSS || hasFallen(*this, boss)) return false;
    return boss != CENTRE_BOSS || defeatedBosses() == CENTRE_BOSS - 1;
}

int64_t MazeRun::bossMonster(int64_t boss) const {
    return g_tab<TAB_LabyrinthMap>(curlayer)->u_Monster[size_t(boss - 1)];
}

int64_t MazeRun::bossHealth(int64_t boss) const {
    for (const Boss& one : bosslist)
        if (one.pos == boss) return one.curhp;
    return 0;
}

const MazeHero* MazeRun::hero(int64_t id) const {
    for (const MazeHero& one : herolist)
        if (one.id == id) return &one;
    return nullptr;
}

const MazeHero* MazeRun::strongestAlive() const {
    const MazeHero* best = nullptr;
    for (const MazeHero& one : herolist)
        if (healthOf(one) > 0 && (!best || one.power > best->power)) best = &one;
    return best;
}

bool isBossDay(int64_t time) { return g_FormatUnixTime2Date(time).weekday % 2 == 0; }

bool isBossTime(int64_t time) {
    const int hour = g_FormatUnixTime2Date(time).hour;
    return isBossDay(time) && hour >= globalValue(DIMENSION_BOSS_START_HOUR) &&
           hour < globalValue(DIMENSION_BOSS_END_HOUR);
}

MazeState::MazeState() {
    on([this](const MSG_MAZE_OPEN_RESP& answer) { initMazeData(answer); });
    on([this](const MSG_MAZE_SELECEHERO_RESP& answer) {
        MazeData.selecthero = answer.id;
        MazeData.challengeCount = 0;
    });
    on([this](const MSG_MAZE_SELECTPOS_RESP& answer) {
        MazeData.herolist = answer.herolist;
        const bool watched = answer.data.sceneid > 0 && !skipsBattles();
        if (!watched) reloadMaze();  // if the player watches the battle, this happens after it
    });
    on([this](const MSG_MAZE_AUTOSELECTPOS_RESP& answer) {
        MazeData.InterfaceData = answer.info;
        MazeData.openpos = answer.openpos;
        MazeData.bufflist = answer.bufflist;
        MazeData.shoplist.insert(MazeData.shoplist.end(), answer.shoplist.begin(), answer.shoplist.end());
    });
    on([this](const MSG_MAZE_GETKILLREWARD_RESP& answer) {
        Info& counters = MazeData.InterfaceData;
        for (const auto told : {&Info::hppotion, &Info::exorcism, &Info::summon, &Info::killnum, &Info::rewardindex})
            counters.*told = answer.data.*told;
    });
    on([this](const MSG_MAZE_USESUMMON_RESP&) { MazeData.InterfaceData.summon--; });
    on([this](const MSG_MAZE_BUYPOISON_RESP&) { MazeData.InterfaceData.exorcism++; });
    reloadAfter<MSG_MAZE_USEEXORCISM_RESP, MSG_MAZE_AUTOCHENALL_RESP, MSG_MAZE_USEHPPOTION_RESP, MSG_MAZE_BUYSHOP_RESP,
                MSG_MAZE_USESUMMON_RESP, MSG_MAZE_BUYPOISON_RESP, MSG_MAZE_SETHERO_RESP>();
    on([this](const dimensional::MSG_DIMENSIONAL_OPEN_RESP& answer) { MazeData.worldbossCount = answer.fightnum; });
}

void MazeState::initMazeData(const MSG_MAZE_OPEN_RESP& answer) {
    static_cast<MazeRun&>(MazeData) = {answer.curlayer,   answer.maxlayer, answer.mould,    answer.resettime,
                                       answer.selecthero, answer.autonum,  answer.info,     answer.shoplist,
                                       answer.bufflist,   answer.openpos,  answer.herolist, answer.bosslist};
    _known = true;
}

bool MazeState::offersSweep() const { return g_player.fightpower >= globalValue(MAZE_SWEEP_POWER); }

static std::string skipKey() { return Words{"MazeJump", g_player.id}.text; }
bool MazeState::skipsBattles() const { return GameUserDefault::getString(skipKey()) == "true"; }
void MazeState::setSkipsBattles(bool skips) const { GameUserDefault::setString(skipKey(), skips ? "true" : "false"); }

static bool hasReached(IslandMode mode) {
    const auto gate = g_tab<TAB_Island>(mode);
    return g_player.lv >= gate->OpenLv && g_player.svropenday >= gate->SeverTime;
}

bool MazeState::reddotIsland() const {
    return reddotMaze() || reddotChaos() || reddotReverse() || TreasureCache->reddotTreasureMain();
}

bool MazeState::reddotMaze() const {
    return _known && hasReached(MazeMode) && (MazeData.herolist.empty() || awardBoxRot() || changeRot());
}

bool MazeState::reddotChaos() const { return hasReached(ChaosMode) && g_player.chaos_free_count > 0; }

bool MazeState::reddotReverse() const {
    return !g_is_ios_check && hasReached(ReverseMode) && MazeData.worldbossCount > 0 && isBossTime(g_server_time);
}

bool MazeState::awardBoxRot() const {
    const auto goal = MazeData.nextGoal();
    return _known && goal && MazeData.InterfaceData.killnum >= goal->Number;
}

bool MazeState::changeRot() const {
    if (!_known || (MazeData.curlayer == MazeData.maxlayer && MazeData.isCleared())) return false;
    return MazeData.sweepsLeft() > 0 && offersSweep();
}
