#include "cache/GuildFightCache.h"

#include <algorithm>

#include "cache/player.h"
#include "tables/guild_war.h"

using faction::Position;
using Self = GuildFightCache;

template <class Record, class Test>
static std::vector<Record> those(const std::vector<Record>& all, Test test) {
    std::vector<Record> some;
    std::copy_if(all.begin(), all.end(), std::back_inserter(some), test);
    return some;
}

static Self::Positions onCraft(const Self::Positions& all, int64_t craft) {
    return those(all, [craft](const Position& one) { return one.craft == craft; });
}

static int64_t craftHp(const Self::Positions& all, int64_t craft) {
    const auto row = g_tab<TAB_GuildWarCraft>(craft);
    int64_t hp = 0;
    for (const Position& one : all)
        if (one.craft == craft) hp += one.hp;
    return row && hp > 0 ? hp + row->ExtHp : 0;
}

template <class Of>
static int64_t overCrafts(Of of) {
    int64_t sum = 0;
    for (int64_t craft = 1; craft <= Self::CRAFTS; craft++) sum += of(craft);
    return sum;
}

static int64_t countFallen(const Self::Positions& all) {
    return std::count_if(all.begin(), all.end(), [](const Position& one) { return one.hp == 0; });
}

void Self::updateLineUp(const Lineups& told) {
    for (const faction::Lineup& line : told) {
        if (const faction::Lineup* known = getLineUpInfo(line.id))
            fightLineUp[size_t(known - fightLineUp.data())] = line;
        else
            fightLineUp.push_back(line);
    }
}

void Self::initOtherCraftInfo(const faction::MSG_FACTION_LOOK_ENEMY_RESP& answer) {
    otherPositionInfo = answer.position;
    fightEnemyGuildId = answer.factionid;
    fightEnemyGuildName = answer.factionname;
    fightEnemyScore = answer.score;
    fightEnemyRank = answer.rank;
}

const faction::Lineup* Self::getLineUpInfo(int64_t id) const {
    for (const faction::Lineup& line : fightLineUp)
        if (line.id == id) return &line;
    return nullptr;
}

const faction::Lineup* Self::getLineUpInfoByCraftAndPos(int64_t craft, int64_t position) const {
    for (const faction::Lineup& line : fightLineUp)
        if (line.craft == craft && line.position == position) return &line;
    return nullptr;
}

Self::Lineups Self::getMyLineUpInfo() const { return getLineUpInfoByPlayerId(g_player.id); }

Self::Lineups Self::getLineUpInfoByPlayerId(int64_t playerid) const {
    return those(fightLineUp, [playerid](const faction::Lineup& line) { return line.playerid == playerid; });
}

Self::Lineups Self::getCanSetCraft() const {
    return those(fightLineUp, [](const faction::Lineup& line) { return line.craft == 0; });
}

int64_t Self::getLineUpFight(const faction::Lineup& line) {
    int64_t power = 0;
    for (const hero::Hero& hero : line.hero)
        if (hero.id) power += hero.fight;
    return power;
}

Self::Positions Self::getLineUpCraftNum() const {
    return those(myCraftPositionInfo, [](const Position& one) { return one.pos && !one.lineup.hero.empty(); });
}

Self::Positions Self::getLineUpInfoByCraft(int64_t craft) const { return onCraft(getLineUpCraftNum(), craft); }
Self::Positions Self::getCrafts(int64_t craft) const { return onCraft(myCraftPositionInfo, craft); }
Self::Positions Self::getOtherCrafts(int64_t craft) const { return onCraft(otherPositionInfo, craft); }

int64_t Self::getCraftMaxHp(int64_t craft) { return g_tab<TAB_GuildWarCraft>(craft)->Hp; }
int64_t Self::getAllCraftMaxHp() { return overCrafts(getCraftMaxHp); }
int64_t Self::getCraftHp(int64_t craft) const { return craftHp(myCraftPositionInfo, craft); }
int64_t Self::getOtherCraftHp(int64_t craft) const { return craftHp(otherPositionInfo, craft); }

int64_t Self::getMyAllCraftHp() const {
    return overCrafts([this](int64_t craft) { return getCraftHp(craft); });
}

int64_t Self::getOtherAllCraftHp() const {
    return overCrafts([this](int64_t craft) { return getOtherCraftHp(craft); });
}

double Self::getCraftStarNum(int64_t craft, int64_t position) const {
    const int64_t starHp = g_tab<TAB_GuildWarCraft>(craft)->StarHp;
    for (const Position& one : myCraftPositionInfo)
        if (one.craft == craft && one.pos == position && starHp) return double(one.hp) / double(starHp);
    return 0;
}

double Self::getCraftAllStarNum(int64_t craft) const {
    double stars = 0;
    for (int64_t position = 1; position <= POSITIONS; position++) stars += getCraftStarNum(craft, position);
    return stars;
}

int64_t Self::getMyLeavePositionNum() const { return countFallen(myCraftPositionInfo); }
int64_t Self::getLeavePositionNum() const { return countFallen(otherPositionInfo); }
