// The climb tower with its sweeps, and the purgatory tower with its stars, attempts, master floors and star rewards.
#include "practice/rules/towers.h"

#include "cache/purchase.h"
#include "practice/exhibition.h"
#include "practice/fight.h"
#include "practice/rules.h"
#include "practice/rules/rankings.h"
#include "practice/rules/recharge.h"
#include "practice/rules/treasure_war.h"
#include "practice/rules/vip.h"
#include "proto/tower.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/player.h"
#include "tables/tower.h"

using namespace tower;

namespace practice {
namespace {
constexpr int64_t DAILY_PURCHASES = 5, PURGATORY_RANK = 21;
constexpr int64_t FREE = 1;  // the type of star rewards that don't need the pass

struct Purgatory {
    int64_t floor = 0, attempts = 0, purchases = 0;
    std::map<int64_t, std::set<int64_t>> met;      // star conditions met, by floor
    std::map<int64_t, ClearLog> clears;            // the role's last victory, by floor
    std::set<int64_t> held;                        // master floors that the role holds
    std::map<int64_t, std::set<int64_t>> claimed;  // claimed star rewards, by type
    KEEP(floor, attempts, purchases, met, clears, held, claimed)
};

const Kept<Purgatory> purgatory("purgatory");

// Two victories of computer players with about the floor's power: that of the weaker player, then the latest.
std::vector<ClearLog> clearsOfOthers(Session& session, int64_t ground, int64_t layer, int64_t power) {
    const std::vector<Person> two = peopleNear(session.serverid, power, 2, uint64_t(layer));
    std::vector<ClearLog> clears;
    for (auto who = two.rbegin(); who != two.rend(); ++who) {
        ClearLog clear = card<ClearLog>(session, *who);
        clear.create_time = session.now() - (clears.empty() ? DAY : 1800) - layer * 7;
        clear.battleid = exhibition(ground, who->id, layer);
        clears.push_back(clear);
    }
    return clears;
}

const OnExhibitionFoe onFloor([](int64_t ground, int64_t layer, ExhibitionFoe& foe) {
    const auto guard = [&](const auto& floor) {
        foe = {monsterSide(floor->u_Monster.pairs(), floor->Formationid, floor->s_Name), true};
    };
    if (ground == FIGHT_TYPE_2000) guard(g_tab<TAB_ClimbTower>(layer));
    if (ground == FIGHT_TYPE_2001) guard(g_tab<TAB_PurgatoryTower>(layer));
});

Occupant holderOf(Session& session, const TAB_PurgatoryTower& floor) {
    const Person who = purgatory(session).held.count(floor.id)
                           ? self(session)
                           : peopleNear(session.serverid, floor.recommendation, 1, uint64_t(floor.id)).at(0);
    Occupant holder = card<Occupant>(session, who);
    holder.layer = floor.id;
    return holder;
}

const TAB_PurgatoryTower& floorUpTo(Session& session, int64_t layer, int64_t highest) {
    const auto floor = g_tab<TAB_PurgatoryTower>(layer);
    require(floor && layer <= highest, ERR_STAGE_CLOSED);
    require(session.role->player.tower_process >= globalValue(PURGATORY_FLOOR), ERR_STAGE_CLOSED);
    return *floor;
}

template <class Answer>
void tellCounts(const Purgatory& own, Answer& answer) {
    answer.count = own.attempts;
    answer.buycount = own.purchases;
}
}  // namespace

int64_t purgatoryStars(Session& session) {
    int64_t stars = 0;
    for (const auto& [layer, met] : purgatory(session).met) stars += int64_t(met.size());
    return stars;
}

void clearPurgatory(Session& session, int64_t floors, size_t stars) {
    Purgatory& own = purgatory(session);
    own.floor = floors;
    own.met.clear();
    for (int64_t layer = 1; layer <= floors; layer++)
        for (size_t i = 0; i < stars; i++) own.met[layer].insert(g_tab<TAB_PurgatoryTower>(layer)->u_StarType[i]);
}

static const On refill(NewDay, [](Session& session) {
    session.role->player.tower_curr_count = vipAllowance(session, FREE_TOWER_SWEEPS);
    session.role->player.tower_buy_count = 0;
    purgatory(session).attempts = vipAllowance(session, PURGATORY_ATTEMPTS);
    purgatory(session).purchases = DAILY_PURCHASES;
});
static const On veteran(Veteran, [](Session& session) {
    session.role->player.tower_process = 510;
    clearPurgatory(session, 25, 3);
    for (const int64_t layer : {7, 12, 12, 18, 24}) {
        std::set<int64_t>& met = purgatory(session).met[layer];
        if (!met.empty()) met.erase(std::prev(met.end()));
    }
});

// --- the climb tower -------------------------------------------------------------------------------------------------
static const Handler climb([](Session& session, const MSG_TOWER_CHALLENGE_REQ&, MSG_TOWER_CHALLENGE_RESP& answer) {
    const auto floor = g_tab<TAB_ClimbTower>(session.role->player.tower_process + 1);
    require(floor, ERR_STAGE_CLOSED);
    Fight fought = fight(session, FIGHT_TYPE_2000, ownSide(session, TOWER_LINEUP),
                         monsterSide(floor->u_Monster.pairs(), floor->Formationid, floor->s_Name));
    answer.data = std::move(fought.data);
    if (!fought.won) return;
    session.role->player.tower_process++;
    answer.award = session.giveDrop(floor->FirstDrop);
    for (const item::Award& award : session.giveDrop(floor->ResDrop)) answer.award.push_back(award);
});
static const Handler sweepClimb([](Session& session, const MSG_TOWER_FASTCHALLENGE_REQ& request,
                                   MSG_TOWER_FASTCHALLENGE_RESP& answer) {
    player::Player& own = session.role->player;
    const auto floor = g_tab<TAB_ClimbTower>(request.layer);
    require(floor && request.layer <= own.tower_process, ERR_STAGE_CLOSED);
    if (own.tower_curr_count > 0) {
        own.tower_curr_count--;
    } else {
        require(own.tower_buy_count < vipAllowance(session, BOUGHT_TOWER_SWEEPS), ERR_NO_ATTEMPTS);
        session.pay({{DIAMONDS, purchasePrice(TOWER_PRICES, own.tower_buy_count++)}});
    }
    answer.award = session.giveDrop(floor->ResDrop);
});
static const Handler climbClears([](Session& session, const MSG_TOWER_INFO_REQ& request, MSG_TOWER_INFO_RESP& answer) {
    const auto floor = g_tab<TAB_ClimbTower>(request.layer);
    require(floor, ERR_STAGE_CLOSED);
    answer.loglist = clearsOfOthers(session, FIGHT_TYPE_2000, floor->id, floor->FightValueRecommend);
});

// --- the purgatory tower ---------------------------------------------------------------------------------------------
static const Handler state([](Session& session, const MSG_TOWER_PURGATORY_OPEN_REQ&,
                              MSG_TOWER_PURGATORY_OPEN_RESP& answer) {
    tellCounts(purgatory(session), answer);
    answer.curlayer = purgatory(session).floor;
    constexpr int64_t AHEAD = 50;  // the player can't see holders of much higher floors
    for (const TAB_PurgatoryTower& floor : g_tabSrc<TAB_PurgatoryTower>())
        if (floor.IsMaster && floor.id <= answer.curlayer + AHEAD) answer.occlist.push_back(holderOf(session, floor));
});
static const Handler stars([](Session& session, const MSG_TOWER_PURGATORY_STAR_REQ&,
                              MSG_TOWER_PURGATORY_STAR_RESP& answer) {
    for (const auto& [layer, met] : purgatory(session).met) {
        if (met.size() == 1) answer.star_1.push_back(layer);
        if (met.size() == 2) answer.star_2.push_back(layer);
    }
});
static const Handler floorInfo([](Session& session, const MSG_TOWER_PURGATORY_INFO_REQ& request,
                                  MSG_TOWER_PURGATORY_INFO_RESP& answer) {
    const auto floor = g_tab<TAB_PurgatoryTower>(request.layer);
    require(floor, ERR_STAGE_CLOSED);
    const Purgatory& own = purgatory(session);
    answer.loglist = clearsOfOthers(session, FIGHT_TYPE_2001, floor->id, floor->recommendation);
    if (own.clears.count(floor->id)) answer.loglist.push_back(own.clears.at(floor->id));
    if (const auto met = own.met.find(floor->id); met != own.met.end())
        answer.startype.assign(met->second.begin(), met->second.end());
});

// Winning an already cleared floor again uses an attempt.
static const Handler challenge([](Session& session, const MSG_TOWER_PURGATORY_CHALLENGE_REQ& request,
                                  MSG_TOWER_PURGATORY_CHALLENGE_RESP& answer) {
    Purgatory& own = purgatory(session);
    const TAB_PurgatoryTower& floor = floorUpTo(session, request.layer, own.floor + 1);
    const bool first = floor.id > own.floor;
    require(first || own.attempts > 0, ERR_NO_ATTEMPTS);
    Fight fought = fight(session, FIGHT_TYPE_2001, ownSide(session, TOWER_LINEUP),
                         monsterSide(floor.u_Monster.pairs(), floor.Formationid, floor.s_Name));
    if (fought.won) {
        if (first) {
            own.floor++;
            answer.firstaward = session.giveDrop(floor.FirstDrop);
        } else {
            own.attempts--;
        }
        answer.award = session.giveDrop(floor.ResDrop);
        answer.startype = factsOf({fought}).met(floor.u_StarType);
        own.met[floor.id].insert(answer.startype.begin(), answer.startype.end());
        ClearLog& clear = own.clears[floor.id] = card<ClearLog>(session, self(session));
        clear.create_time = session.now();
        clear.battleid = fought.id;
    }
    answer.data = std::move(fought.data);
    tellCounts(own, answer);
});
static const Handler sweep([](Session& session, const MSG_TOWER_PURGATORY_AUTO_REQ& request,
                              MSG_TOWER_PURGATORY_AUTO_RESP& answer) {
    Purgatory& own = purgatory(session);
    const TAB_PurgatoryTower& floor = floorUpTo(session, request.layer, own.floor);
    require(own.met[floor.id].size() == floor.u_StarType.size());
    require(own.attempts-- > 0, ERR_NO_ATTEMPTS);
    answer.award = session.giveDrop(floor.ResDrop);
    tellCounts(own, answer);
});
static const Handler buy([](Session& session, const MSG_TOWER_PURGATORY_BUY_REQ&,
                            MSG_TOWER_PURGATORY_BUY_RESP& answer) {
    Purgatory& own = purgatory(session);
    require(own.purchases-- > 0, ERR_NO_ATTEMPTS);
    session.pay({{DIAMONDS, purchasePrice(TOWER_PRICES, own.floor)}});
    own.attempts++;
    tellCounts(own, answer);
});
static const Handler takeOver([](Session& session, const MSG_TOWER_PURGATORY_OCC_REQ& request,
                                 MSG_TOWER_PURGATORY_OCC_RESP& answer) {
    Purgatory& own = purgatory(session);
    const TAB_PurgatoryTower& floor = floorUpTo(session, request.layer, own.floor);
    require(floor.IsMaster && !own.held.count(floor.id) && holderOf(session, floor).playerid == request.playerid);
    Fight fought = fight(session, FIGHT_TYPE_2002, ownSide(session), playerSide(session, request.playerid));
    answer.data = std::move(fought.data);
    if (fought.won) {
        own.held.insert(floor.id);
        answer.award = session.giveDrop(floor.ResDrop);
    }
    answer.occ = holderOf(session, floor);
});

static const Handler rewards([](Session& session, const MSG_TOWER_PURGATORY_TASKOPEN_REQ&,
                                MSG_TOWER_PURGATORY_TASKOPEN_RESP& answer) {
    answer.activation = hasPass(session, PURGATORY_PASS_PACK);
    answer.starnum = purgatoryStars(session);
    for (const auto& [type, claimed] : purgatory(session).claimed)
        (type == FREE ? answer.getid_1 : answer.getid_2).assign(claimed.begin(), claimed.end());
});
static const Handler claim([](Session& session, const MSG_TOWER_PURGATORY_GETTASK_REQ& request,
                              MSG_TOWER_PURGATORY_GETTASK_RESP& answer) {
    const auto rows = g_tabSrc<TAB_PurgatoryPrice>(
        [&](const TAB_PurgatoryPrice& row) { return row.Type == request.type && row.Index == request.index; });
    require(!rows.empty() && purgatoryStars(session) >= rows[0]->Star);
    require(request.type == FREE || hasPass(session, PURGATORY_PASS_PACK));
    require(purgatory(session).claimed[request.type].insert(request.index).second);
    answer.award = session.giveDrop(rows[0]->DropId);
});

static const OnRanking byFloor([](Session& session, int64_t type, std::optional<std::vector<ranking::Ranker>>& board) {
    if (type != PURGATORY_RANK) return;
    board = rankAmongPeople(
        session, [](const Person& who) { return (who.stage - 400) / 3; }, purgatory(session).floor);
});
}  // namespace practice
