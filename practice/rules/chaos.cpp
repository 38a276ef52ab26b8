// The five chaos realms. A floor only uses an attempt if it is won or swept.
#include "cache/chaos.h"

#include "cache/purchase.h"
#include "practice/fight.h"
#include "practice/rules.h"
#include "practice/rules/chaos.h"
#include "practice/rules/mail.h"
#include "practice/rules/rankings.h"
#include "practice/rules/recharge.h"
#include "practice/rules/vip.h"
#include "proto/chaos.h"
#include "tables/hero.h"
#include "tables/player.h"

using namespace chaos;

namespace practice {
namespace {
constexpr int64_t CHAOS_MODE = 2, RANK_MAIL = 801;

struct Realms {
    std::map<int64_t, int64_t> level, maxlevel;  // by realm
    int64_t granted = 0;                         // free attempts given today
    KEEP(level, maxlevel, granted)
};

const Kept<Realms> realms("chaos");

int64_t allowance(Session& session, Privilege privilege) {
    return chaosAllowance(privilege, vipLevel(session), packsBought(session, CHAOS_PACK) > 0);
}

// Also gives the attempts of a pack that was bought today.
void grantAttempts(Session& session) {
    const int64_t more = allowance(session, FREE_CHAOS_ATTEMPTS) - realms(session).granted;
    if (more <= 0) return;
    realms(session).granted += more;
    session.role->player.chaos_free_count += more;
}

void spend(Session& session, int64_t attempts) {
    require(session.role->player.chaos_free_count >= attempts, ERR_NO_ATTEMPTS);
    session.role->player.chaos_free_count -= attempts;
}

const TAB_ChaosLevel& openFloor(Session& session, int64_t race, int64_t level) {
    require(session.role->player.lv >= g_tab<TAB_Island>(CHAOS_MODE)->OpenLv, ERR_LEVEL);
    const std::vector<const TAB_ChaosLevel*> floors = floorsOfRealm(race);
    require(level >= 1 && level <= int64_t(floors.size()), ERR_STAGE_CLOSED);
    require(isRealmOpen(*g_tab<TAB_ChaosType>(race), session.now()), ERR_STAGE_CLOSED);
    return *floors[size_t(level - 1)];
}

Side favouredIn(int64_t race, Side side) {
    const std::map<int64_t, int64_t> campOfRealm = {{1, 3}, {2, 1}, {3, 2}, {4, 5}, {5, 4}};
    const auto camp = campOfRealm.find(race);
    for (Combatant& one : side.fighters)
        if (camp != campOfRealm.end() && g_tab<TAB_Hero>(one.warrior.configid)->HeroRace == camp->second)
            one.attack += one.attack / 2;
    return side;
}

// The ranking counts all floors that a player has ever cleared.
int64_t floorsOf(const Person& who) { return std::min((who.lv - 80) / 3, int64_t(g_tabSrc<TAB_ChaosLevel>().size())); }

std::vector<ranking::Ranker> standings(Session& session) {
    return rankAmongPeople(session, floorsOf, chaosFloors(session));
}
}  // namespace

int64_t chaosFloors(Session& session) {
    int64_t cleared = 0;
    for (const auto& [race, level] : realms(session).maxlevel) cleared += level;
    return cleared;
}

int64_t chaosRank(Session& session) {
    const std::vector<Person>& others = people(session.serverid);
    const int64_t own = chaosFloors(session);
    return 1 + std::count_if(others.begin(), others.end(), [own](auto& who) { return floorsOf(who) >= own; });
}

static const On newWeek(NewWeek, [](Session& session) {
    for (const ranking::Ranker& one : standings(session))
        for (const TAB_ChaosReward& band : g_tabSrc<TAB_ChaosReward>())
            if (one.id == session.role->player.id && one.index >= band.u_Rank[0] && one.index <= band.u_Rank[1])
                sendMail(session, RANK_MAIL, {std::to_string(one.index)}, rollDrop(band.DropId, session.world.random));
});

// A completely cleared realm starts again at its first floor. The cleared floors can be swept.
static const On refill(NewDay, [](Session& session) {
    session.role->player.chaos_free_count = session.role->player.chaos_buy_count = realms(session).granted = 0;
    grantAttempts(session);
    for (auto& [race, level] : realms(session).level)
        if (level >= int64_t(floorsOfRealm(race).size())) level = 0;
});
static const OnDeed packBought([](Session& session, const Deed& deed) {
    if (deed.goal == Recharged || (deed.goal == Paid && deed.subject == DIAMONDS)) grantAttempts(session);
});
static const On veteran(Veteran, [](Session& session) {
    realms(session).level = {{2, 3}, {3, 2}};
    realms(session).maxlevel = {{2, 10}, {3, 2}};
});

static const Handler state([](Session& session, const MSG_CHAOS_INIT_REQ&, MSG_CHAOS_INIT_RESP& answer) {
    Realms own = realms(session);
    for (const TAB_ChaosType& realm : g_tabSrc<TAB_ChaosType>())
        answer.race.push_back({.race = realm.id, .level = own.level[realm.id], .maxlevel = own.maxlevel[realm.id]});
});

static const Handler challenge([](Session& session, const MSG_CHAOS_BATTLE_REQ& request,
                                  MSG_CHAOS_BATTLE_RESP& answer) {
    int64_t &level = realms(session).level[request.race], &highest = realms(session).maxlevel[request.race];
    const TAB_ChaosLevel& floor = openFloor(session, request.race, level + 1);
    require(session.role->player.chaos_free_count > 0, ERR_NO_ATTEMPTS);
    Fight fought = fight(session, floor.FightGround, favouredIn(request.race, ownSide(session, CHAOS_LINEUP)),
                         monsterSide(floor.u_Monster.pairs(), floor.Formationid, floor.s_Name));
    answer.data = std::move(fought.data);
    if (fought.won) {
        spend(session, 1);
        answer.award = session.giveDrop(floor.DropId);
        highest = std::max(highest, ++level);
    }
    answer.curr_layer = level;
    answer.max_layer = highest;
});

static const Handler sweepFloor([](Session& session, const MSG_CHAOS_LEVEL_AUTO_REQ& request,
                                   MSG_CHAOS_LEVEL_AUTO_RESP& answer) {
    const TAB_ChaosLevel& floor = openFloor(session, request.race, request.levelid);
    require(floor.Level <= realms(session).level[request.race], ERR_STAGE_CLOSED);
    spend(session, counted(request.num));
    answer.award = session.give(times(rollDrop(floor.DropId2, session.role->random), request.num));
});

static const Handler sweepRealm([](Session& session, const MSG_CHAOS_AUTO_REQ& request, MSG_CHAOS_AUTO_RESP& answer) {
    int64_t& level = realms(session).level[request.race];
    const int64_t top = int64_t(floorsOfRealm(request.race).size());
    require(level < top && realms(session).maxlevel[request.race] == top, ERR_STAGE_CLOSED);
    const int64_t floors = std::min(counted(request.num), top - level);
    spend(session, floors);
    Amounts loot;
    for (int64_t swept = 0; swept < floors; swept++)
        loot += rollDrop(openFloor(session, request.race, ++level).DropId, session.role->random);
    answer.award = session.give(loot);
    answer.curr_layer = level;
});

static const Handler buy([](Session& session, const MSG_CHAOS_BUY_COUNT_REQ& request, MSG_CHAOS_BUY_COUNT_RESP&) {
    player::Player& own = session.role->player;
    require(own.chaos_buy_count + counted(request.num) <= allowance(session, BOUGHT_CHAOS_ATTEMPTS), ERR_NO_ATTEMPTS);
    session.pay({{DIAMONDS, Attempts{.priceStep = own.chaos_buy_count, .priceRow = CHAOS_PRICES}.price(request.num)}});
    own.chaos_buy_count += request.num;
    own.chaos_free_count += request.num;
});

static const Handler ranks([](Session& session, const MSG_CHAOS_RANK_REQ&, MSG_CHAOS_RANK_RESP& answer) {
    for (const ranking::Ranker& one : standings(session))
        answer.actor.push_back({.playerid = one.id,
                                .name = one.name,
                                .lv = one.lv,
                                .headid = one.configid,
                                .frameid = one.headframe,
                                .modelid = one.modelid,
                                .power = one.power,
                                .layers = one.param});
});
}  // namespace practice
