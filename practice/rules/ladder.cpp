// The weekend ladder of all servers. A player who beats a better rival takes his place. A player's actorid is his id.
#include "practice/rules/ladder.h"

#include <utility>

#include "cache/ZoneCache.h"
#include "practice/fight.h"
#include "practice/rules.h"
#include "practice/rules/champion.h"
#include "practice/rules/mail.h"
#include "tables/common.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/ladder.h"
#include "tables/player.h"

namespace practice {
namespace {
using namespace zone;

constexpr int64_t FREE_CHALLENGES = 5, PRAISE_RULE = 10003, RANK_MAIL = 3201;
constexpr int64_t ERR_LADDER_CLOSED = 3201;
constexpr size_t PLACES = 500;

struct Climb {
    std::map<int64_t, int64_t> moved;  // this week's changes: the player by place
    std::set<int64_t> offered;         // places of the offered rivals
    std::vector<ArenaLog> log;         // newest last
    int64_t used = 0, bought = 0;      // today's challenges and purchases
    bool fought = false;               // the role has fought this week
    int64_t avenger = 0, revengeAt = 0;
    bool attacked = false;  // the role was attacked since it last read its log
    KEEP(moved, offered, log, used, bought, fought, avenger, revengeAt, attacked)
};

const Kept<Climb> climb("ladder");
const Kept<Praises> praises("ladder praise");

// The computer players on the ladder at the start of a week, by power.
const std::vector<int64_t>& seeded() {
    static const std::vector<int64_t> ids = [] {
        std::vector<const Person*> all;
        for (int64_t server = 1; server <= SERVERS; server++)
            for (const Person& who : people(server))
                if (who.lv >= globalValue(LADDER_LEVEL)) all.push_back(&who);
        std::stable_sort(all.begin(), all.end(), [](auto a, auto b) { return a->power > b->power; });
        std::vector<int64_t> best;
        const size_t places = std::min(all.size(), PLACES - 1);  // evenly spread from the strongest to the weakest
        for (size_t place = 0; place < places; place++) best.push_back(all[place * all.size() / places]->id);
        return best;
    }();
    return ids;
}

// The current ranking. The role begins every week in the last place.
std::vector<int64_t> ranking(Session& session) {
    std::vector<int64_t> ids = seeded();
    ids.push_back(session.role->player.id);
    for (const auto& [place, id] : climb(session).moved) ids.at(size_t(place - 1)) = id;
    return ids;
}

int64_t placeOf(Session& session, int64_t id) {  // 0: no place
    const std::vector<int64_t> all = ranking(session);
    const auto found = std::find(all.begin(), all.end(), id);
    return found == all.end() ? 0 : found - all.begin() + 1;
}

int64_t ownPlace(Session& session) { return placeOf(session, session.role->player.id); }

Actor actorOf(Session& session, int64_t id, int64_t place) {
    Actor actor = card<Actor>(session, person(session, id));
    actor.actorid = id;
    actor.rank = place;
    actor.praise = praises(session).received(id);
    return actor;
}

template <class Answer>
void listBest(Session& session, size_t count, Answer& answer) {
    const std::vector<int64_t> all = ranking(session);
    for (size_t index = 0; index < count; index++)
        answer.actor.push_back(actorOf(session, all[index], int64_t(index) + 1));
    answer.praise = praises(session).open(session, all, PRAISE_RULE);
}

int64_t challengesLeft(Session& session) { return FREE_CHALLENGES + climb(session).bought - climb(session).used; }
int64_t purchasesLeft(Session& session) { return allowanceOf(LADDER_PURCHASES) - climb(session).bought; }

void requireOpen(Session& session) {
    require(session.role->player.lv >= globalValue(LADDER_LEVEL), ERR_LEVEL);
    require(isLadderOpen(session.now()), ERR_LADDER_CLOSED);
}

std::vector<item::Award> useChallenges(Session& session, int64_t count) {
    requireOpen(session);
    require(counted(count) <= challengesLeft(session), ERR_NO_ATTEMPTS);
    climb(session).used += count;
    climb(session).fought = true;
    return session.give(times({{LADDER_COIN, 40}, {GOLD, 10000}}, count));
}

ArenaLog logOf(Session& session, int64_t attacker, int64_t defender, bool won, int64_t battleid, int64_t time) {
    const Person atk = person(session, attacker), def = person(session, defender);
    auto log = between<ArenaLog>(atk, def);
    log.battleid = battleid;
    log.atkwin = won;
    log.create_time = time;
    log.atk_rank = placeOf(session, attacker);
    log.def_rank = placeOf(session, defender);
    log.atk_power = atk.power;
    log.def_power = def.power;
    log.atk_serverid = atk.serverid;
    log.def_serverid = def.serverid;
    return log;
}

void settle(Session& session, int64_t attacker, int64_t defender, bool won, int64_t battleid) {
    constexpr size_t KEPT = 20;
    Climb& own = climb(session);
    const int64_t from = placeOf(session, attacker), to = placeOf(session, defender);
    const int64_t gained = won ? std::max<int64_t>(from - to, 0) : 0;
    if (gained) {
        own.moved[to] = attacker;
        own.moved[from] = defender;
    }
    if (own.log.size() >= KEPT) own.log.erase(own.log.begin());
    own.log.push_back(logOf(session, attacker, defender, won, battleid, session.now()));
    own.log.back().off_rank = gained;
}

// A beaten rival tries to take his place back.
void takeRevenge(Session& session) {
    Climb& own = climb(session);
    if (!own.avenger || session.now() < own.revengeAt) return;
    const int64_t id = session.role->player.id;
    const Person rival = person(session, std::exchange(own.avenger, 0));
    const bool won = rival.power > teamOf(session, id, LADDER_LINEUP).power();
    settle(session, rival.id, id, won, decidedMatch(FIGHT_TYPE_5002, rival.id, id, won, LADDER_LINEUP));
    own.log.back().create_time = own.revengeAt;  // the role may have been away
    own.attacked = true;
    session.push(MSG_ZONE_ACTOR_BEATTACKED_RESP{});
}

const On revenge(Tick, takeRevenge);
const On refill(NewDay, [](Session& session) { climb(session).used = climb(session).bought = 0; });
const On newWeek(NewWeek, [](Session& session) {
    takeRevenge(session);  // if the role was away meanwhile
    Climb& own = climb(session);
    const int64_t place = ownPlace(session);
    for (const TAB_WarArenaRank& band : g_tabSrc<TAB_WarArenaRank>())
        if (own.fought && band.RankMin <= place && place <= band.RankMax)
            sendMail(session, RANK_MAIL, {std::to_string(place)}, rollDrop(band.DropId, session.world.random));
    own = {.log = own.log, .attacked = own.attacked};
});

const Handler init([](Session& session, const MSG_ZONE_ARENA_INIT_REQ&, MSG_ZONE_ARENA_INIT_RESP& answer) {
    listBest(session, 3, answer);
    answer.rank = ownPlace(session);
    answer.actorid = session.role->player.id;
    answer.count = challengesLeft(session);
    answer.buycount = purchasesLeft(session);
    answer.beattacked = climb(session).attacked;
    session.remembered<LastPodium>().ofLadder = true;
});
const Handler ranks([](Session& session, const MSG_ZONE_ARENA_RANK_REQ&, MSG_ZONE_ARENA_RANK_RESP& answer) {
    listBest(session, 100, answer);
});

// Offers five rivals, spread over the places from half the role's place to its own; near the top also some behind it.
const Handler targets([](Session& session, const MSG_ZONE_ARENA_TARGET_REQ&, MSG_ZONE_ARENA_TARGET_RESP& answer) {
    constexpr int64_t RIVALS = 5;
    const std::vector<int64_t> all = ranking(session);
    const int64_t own = ownPlace(session), step = std::max<int64_t>(own / 2 / RIVALS, 1);
    const int64_t first = std::max<int64_t>(own - RIVALS * step, 1);
    climb(session).offered.clear();
    for (int64_t index = 0; index < RIVALS; index++) {
        int64_t place = first + index * step + int64_t(session.world.random() % uint64_t(step));
        place += place >= own;
        climb(session).offered.insert(place);
        answer.actor.push_back(actorOf(session, all.at(size_t(place - 1)), place));
    }
});

const Handler look([](Session& session, const MSG_ZONE_ARENA_LOOK_REQ& request, MSG_ZONE_ARENA_LOOK_RESP& answer) {
    require(person(session, request.playerid), ERR_NO_RIVAL);
    const Team team = teamOf(session, request.playerid, LADDER_LINEUP);
    answer.rank = placeOf(session, request.playerid);
    answer.actor = actorOf(session, request.playerid, answer.rank);
    answer.hero = team.heroes;
    answer.lineup = team.line;
});

const Handler buy([](Session& session, const MSG_ZONE_ARENA_BUY_REQ& request, MSG_ZONE_ARENA_BUY_RESP& answer) {
    requireOpen(session);
    require(counted(request.num) <= purchasesLeft(session), ERR_NO_ATTEMPTS);
    session.pay(
        {{DIAMONDS, Attempts{.priceStep = climb(session).bought, .priceRow = LADDER_PRICES}.price(request.num)}});
    climb(session).bought += request.num;
    answer.count = challengesLeft(session);
    answer.buycount = purchasesLeft(session);
});

Fight fightForPlace(Session& session, int64_t place) {
    const int64_t rival = ranking(session).at(size_t(place - 1));
    Fight fought = fight(session, FIGHT_TYPE_5002, ownSide(session), playerSide(session, rival, LADDER_LINEUP));
    settle(session, session.role->player.id, rival, fought.won, fought.id);
    if (fought.won) {
        climb(session).avenger = rival;
        climb(session).revengeAt = session.now() + 10 * MINUTE;
    }
    return fought;
}

// The best place whose holder has less power than the role, but at most half way up. If there is none, the next one.
int64_t placeWithinReach(Session& session) {
    const std::vector<int64_t> all = ranking(session);
    const int64_t own = ownPlace(session), power = self(session).power;
    if (own == 1) return 2;
    int64_t place = std::max<int64_t>(own / 2, 1);
    while (place < own - 1 && person(session, all[size_t(place - 1)]).power >= power) place++;
    return place;
}

const Handler challenge([](Session& session, const MSG_ZONE_ARENA_BATTLE_REQ& request,
                           MSG_ZONE_ARENA_BATTLE_RESP& answer) {
    answer.award = useChallenges(session, 1);
    require(climb(session).offered.count(request.rank) && request.rank != ownPlace(session), ERR_NO_RIVAL);
    answer.data = fightForPlace(session, request.rank).data;
    answer.rank = ownPlace(session);
});
const Handler challengeByItself([](Session& session, const MSG_ZONE_ARENA_AUTO_REQ& request,
                                   MSG_ZONE_ARENA_AUTO_RESP& answer) {
    answer.award = useChallenges(session, request.num);
    for (int64_t left = request.num; left > 0; left--) fightForPlace(session, placeWithinReach(session));
});

const Handler praise([](Session& session, const MSG_ZONE_ARENA_PRAISE_REQ& request,
                        MSG_ZONE_ARENA_PRAISE_RESP& answer) {
    if (!session.remembered<LastPodium>().ofLadder)
        return Champion(session, Champion::OfZone).praise(request.rank, answer);
    answer.award = praises(session).give(session, ranking(session), request.rank, PRAISE_RULE);
    answer.praisednum = praises(session).today(session);
});

const Handler records([](Session& session, const MSG_ZONE_ARENA_LOG_REQ&, MSG_ZONE_ARENA_LOG_RESP& answer) {
    answer.log.assign(climb(session).log.rbegin(), climb(session).log.rend());
    climb(session).attacked = false;
});
// The records of the best players: every hour one of them defends his place against the next.
const Handler recordsOfTheBest([](Session& session, const MSG_ZONE_ARENA_STRONG_LOG_REQ&,
                                  MSG_ZONE_ARENA_STRONG_LOG_RESP& answer) {
    constexpr int64_t LISTED = 8;
    for (int64_t hour = session.now() / HOUR - LISTED; hour < session.now() / HOUR; hour++) {
        const int64_t defender = seeded()[size_t(hour % LISTED)], attacker = seeded()[size_t(hour % LISTED) + 1];
        const int64_t battle = decidedMatch(FIGHT_TYPE_5002, attacker, defender, false, LADDER_LINEUP);
        answer.log.push_back(logOf(session, attacker, defender, false, battle, hour * HOUR + hour * 997 % HOUR));
    }
});
}  // namespace
}  // namespace practice
