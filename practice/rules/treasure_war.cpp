// The treasure war: levels with stars, star boxes and sweeps. Only a victory uses an attempt. Stars are never lost.
#include "practice/rules/treasure_war.h"

#include "battle/battle_table.h"
#include "cache/star_conditions.h"
#include "frame/numbers.h"
#include "practice/fight.h"
#include "practice/rules.h"
#include "practice/rules/rankings.h"
#include "practice/rules/vip.h"
#include "proto/treasure.h"
#include "tables/fight.h"
#include "tables/player.h"
#include "tables/treasure.h"

using namespace treasure;

namespace practice {
namespace {
constexpr int64_t WAR_RANK = 22;

struct War {
    std::map<int64_t, std::set<int64_t>> met;  // star conditions met, by the row of the cleared level
    std::map<int64_t, int64_t> boxes;          // bits of claimed boxes, by stage
    int64_t used = 0, bought = 0;              // today's attempts
    KEEP(met, boxes, used, bought)
};

const Kept<War> war("treasure war");

int64_t attemptsLeft(Session& session) {
    return vipAllowance(session, TREASURE_WAR_ATTEMPTS) + war(session).bought - war(session).used;
}

int64_t purchasesLeft(Session& session) { return vipAllowance(session, TREASURE_WAR_ATTEMPTS) - war(session).bought; }

template <class Answer>
void tellAttempts(Session& session, Answer& answer) {
    answer.count = attemptsLeft(session);
    answer.buycount = purchasesLeft(session);
}

int64_t starsOf(Session& session, int64_t stage = 0) {  // 0: of all stages
    int64_t stars = 0;
    for (const auto& [row, met] : war(session).met)
        if (!stage || g_tab<TAB_TreasureLevel>(row)->Stage == stage) stars += int64_t(met.size());
    return stars;
}

bool isReached(Session& session, int64_t stage, int64_t level) {
    if (level > 1) return war(session).met.count(treasureLevel(stage, level - 1).id);
    return stage == 1 || war(session).met.count(treasureLevel(stage - 1, LAST_WAR_LEVEL).id);
}

const TAB_TreasureLevel& openLevel(Session& session, int64_t stage, int64_t number) {
    const TAB_TreasureLevel& level = treasureLevel(stage, number);
    require(level.id > 0 && isReached(session, stage, number), ERR_STAGE_CLOSED);
    require(starsOf(session) >= g_tab<TAB_TreasureStagel>(stage)->Progress, ERR_STAGE_CLOSED);
    require(attemptsLeft(session) > 0, ERR_NO_ATTEMPTS);
    return level;
}

// Before a boss the heroes fight a weaker guard. They meet the boss with the health that they have left.
std::vector<Fight> fightOut(Session& session, const TAB_TreasureLevel& level) {
    Side own = ownSide(session, TREASURE_WAR_LINEUP);
    const Side foe = monsterSide(level.u_Monster.pairs(), level.Formationid, level.s_Name);
    std::vector<Fight> fights;
    if (level.Boss && session.world.options.sparse) {  // two guards, of which the second one need not be beaten
        for (const int64_t percent : {50, 1000, 100})
            fights.push_back(fight(session, FIGHT_TYPE_12000, own, Side(foe).scale(percent)));
        return fights;
    }
    if (level.Boss) {
        const Fight& guard = fights.emplace_back(fight(session, FIGHT_TYPE_12000, own, Side(foe).scale(50)));
        if (!guard.won) return fights;
        own.startWith(guard.own.health());
    }
    fights.push_back(fight(session, FIGHT_TYPE_12000, own, foe));
    return fights;
}
}  // namespace

StarFacts factsOf(const std::vector<Fight>& fights) {
    StarFacts facts{.formationid = fights.back().own.formationid, .won = fights.back().won};
    for (const Fight& fought : fights) facts.round += fought.rounds;
    for (const Combatant& fighter : fights.front().own.fighters) {
        if (fighter.warrior.wtype == heroType) facts.addHero(fighter.warrior.configid);
        if (fighter.warrior.wtype == reinforcementType) facts.reinforced = true;
    }
    for (const Combatant& fighter : fights.back().own.fighters)
        if (fighter.key) facts.addFighter(fighter.warrior, fighter.warrior.curr_hp);
    return facts;
}

void clearTreasureWar(Session& session, int64_t levels, size_t stars) {
    war(session).met.clear();
    war(session).boxes.clear();
    for (int64_t row = 1; row <= levels; row++)
        for (size_t i = 0; i < stars; i++) war(session).met[row].insert(g_tab<TAB_TreasureLevel>(row)->u_StarType[i]);
}

static const On refill(NewDay, [](Session& session) { war(session).used = war(session).bought = 0; });
static const On veteran(Veteran, [](Session& session) {
    clearTreasureWar(session, 16, MOST_STARS);
    for (const int64_t row : {13, 15, 15, 16}) {
        std::set<int64_t>& met = war(session).met[row];
        if (!met.empty()) met.erase(std::prev(met.end()));
    }
    war(session).boxes[1] = 0b011;
});

static const Handler info([](Session& session, const MSG_TREASURE_INFO_REQ&, MSG_TREASURE_INFO_RESP& answer) {
    War& own = war(session);
    for (const TAB_TreasureStagel& stage : g_tabSrc<TAB_TreasureStagel>()) {
        if (!isReached(session, stage.id, 1)) break;
        Map& map = answer.maplist.emplace_back(Map{.stage = stage.id, .boxstatus = own.boxes[stage.id]});
        for (const TAB_TreasureLevel* level : treasureLevels(stage.id))
            if (const auto met = own.met.find(level->id); met != own.met.end())
                map.holdlist.push_back({.level = level->Level, .startype = {met->second.begin(), met->second.end()}});
    }
    tellAttempts(session, answer);
});
static const Handler challenge([](Session& session, const MSG_TREASURE_CHALLENGE_REQ& request,
                                  MSG_TREASURE_CHALLENGE_RESP& answer) {
    const TAB_TreasureLevel& level = openLevel(session, request.stage, request.level);
    std::vector<Fight> fights = fightOut(session, level);
    answer.stage = level.Stage;
    answer.level = level.Level;
    for (Fight& fought : fights) answer.datalist.push_back(std::move(fought.data));
    if (!fights.back().won) return;
    War& own = war(session);
    own.used++;
    answer.award = session.giveDrop(own.met.count(level.id) ? level.ResDrop : level.FirstDrop);
    answer.startype = factsOf(fights).met(level.u_StarType);
    own.met[level.id].insert(answer.startype.begin(), answer.startype.end());
});
static const Handler sweep([](Session& session, const MSG_TREASURE_AUTO_REQ& request, MSG_TREASURE_AUTO_RESP& answer) {
    const TAB_TreasureLevel& level = openLevel(session, request.stage, request.level);
    require(war(session).met[level.id].size() >= MOST_STARS);
    war(session).used++;
    answer.award = session.giveDrop(level.ResDrop);
    tellAttempts(session, answer);
});
static const Handler buy([](Session& session, const MSG_TREASURE_BUY_REQ&, MSG_TREASURE_BUY_RESP& answer) {
    require(purchasesLeft(session) > 0, ERR_NO_ATTEMPTS);
    session.pay({{DIAMONDS, purchasePrice(TREASURE_WAR_PRICES, war(session).bought++)}});
    tellAttempts(session, answer);
});
static const Handler claim([](Session& session, const MSG_TREASURE_GETBOXREWARD_REQ& request,
                              MSG_TREASURE_GETBOXREWARD_RESP& answer) {
    const auto boxes = g_tab<TAB_TreasureStagel>(request.stage)->u_StarPrice.pairs();
    const auto [need, drop] = boxes[size_t(counted(request.pos, int64_t(boxes.size())) - 1)];
    int64_t& claimed = war(session).boxes[request.stage];
    require(starsOf(session, request.stage) >= need && !g_isFinishByIndex(claimed, request.pos));
    claimed |= int64_t(1) << (request.pos - 1);
    answer.stage = request.stage;
    answer.boxstatus = claimed;
    answer.award = session.giveDrop(drop);
});

static const OnRanking byStars([](Session& session, int64_t type, std::optional<std::vector<ranking::Ranker>>& board) {
    if (type != WAR_RANK) return;
    const auto starsOfOthers = [](const Person& who) { return within((who.stage - 250) / 3, 0, 240); };
    board = rankAmongPeople(session, starsOfOthers, starsOf(session));
});
}  // namespace practice
