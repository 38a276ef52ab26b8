// The daily instances. Difficulties are won in order, and can then be swept. A lost battle uses no attempt.
#include "practice/rules/instances.h"

#include "practice/fight.h"
#include "practice/rules.h"
#include "practice/rules/vip.h"
#include "proto/instance.h"
#include "tables/adventure.h"
#include "tables/local_data.h"
#include "tables/player.h"
#include "tables/source.h"

namespace practice {
namespace {
using namespace instance;
constexpr int64_t TYPES = 5, FREE_ATTEMPTS = 2;

const Kept<std::map<int64_t, Instance>> counters("instances");

Instance& counterOf(Session& session, int64_t type) {
    return counters(session)
        .try_emplace(type, Instance{.instancetype = type, .difficulty = 0, .count = FREE_ATTEMPTS, .buycount = 0})
        .first->second;
}

const TAB_Instance& openInstance(Session& session, int64_t type, int64_t difficulty) {
    static PairIndex<TAB_Instance> instances(&TAB_Instance::Type, &TAB_Instance::Difficulty);
    const auto row = instances(type, difficulty);
    require(row, ERR_STAGE_CLOSED);
    require(session.role->player.lv >= g_tab<TAB_Source>(source::Instances + type)->NeedPlayerLv, ERR_LEVEL);
    require(session.role->player.maxfightpower >= row->FightValueRecommend, ERR_POWER);
    return *row;
}

int64_t nextPrice(const Instance& counter) {
    return counter.count > 0 ? 0 : purchasePrice(counter.instancetype + 2, counter.buycount);
}

bool hasAttempt(Session& session, const Instance& counter) {
    return counter.count > 0 || counter.buycount < vipAllowance(session, BOUGHT_INSTANCES);
}

void useAttempt(Session& session, Instance& counter) {
    require(hasAttempt(session, counter), ERR_NO_ATTEMPTS);
    if (counter.count > 0) return void(counter.count--);
    session.pay({{DIAMONDS, nextPrice(counter)}});
    counter.buycount++;
}

const On refill(NewDay, [](Session& session) {
    for (auto& [type, counter] : counters(session)) {
        counter.count = FREE_ATTEMPTS;
        counter.buycount = 0;
    }
});
const On veteran(Veteran, [](Session& session) {
    for (int64_t type = 1; type <= TYPES; type++) counterOf(session, type).difficulty = TYPES + 1 - type;
});

const Handler list([](Session& session, const MSG_INSTANCE_GETINFO_REQ&, MSG_INSTANCE_GETINFO_RESP& answer) {
    for (int64_t type = 1; type <= TYPES; type++) answer.instancelist.push_back(counterOf(session, type));
});
const Handler challenge([](Session& session, const MSG_INSTANCE_CHALLENGE_REQ& request,
                           MSG_INSTANCE_CHALLENGE_RESP& answer) {
    const TAB_Instance& row = openInstance(session, request.instancetype, request.difficulty);
    Instance& counter = counterOf(session, row.Type);
    require(row.Difficulty <= counter.difficulty + 1, ERR_STAGE_CLOSED);
    require(hasAttempt(session, counter), ERR_NO_ATTEMPTS);
    Fight fought = fight(session, row.FightGround, ownSide(session),
                         monsterSide(row.u_Monster.pairs(), row.Formationid, row.s_Name));
    answer.data = std::move(fought.data);
    if (fought.won) {
        useAttempt(session, counter);
        counter.difficulty = std::max(counter.difficulty, row.Difficulty);
        answer.award = session.giveDrop(row.ResDrop);
    }
    answer.instance = counter;
});
// A sweep of all attempts uses the free ones, and then buys as many as the role has diamonds for.
const Handler sweep([](Session& session, const MSG_INSTANCE_AUTOCHALLENGE_REQ& request,
                       MSG_INSTANCE_AUTOCHALLENGE_RESP& answer) {
    const TAB_Instance& row = openInstance(session, request.instancetype, request.difficulty);
    Instance& counter = counterOf(session, row.Type);
    require(row.Difficulty <= counter.difficulty, ERR_STAGE_CLOSED);
    Amounts gains;
    do {
        useAttempt(session, counter);
        gains += rollDrop(row.ResDrop, session.role->random);
        session.role->did(InstanceFight);
    } while (request.all && hasAttempt(session, counter) && session.role->held(DIAMONDS) >= nextPrice(counter));
    answer.award = session.give(gains);
    answer.instance = counter;
});
}  // namespace

int64_t clearedInstance(Session& session, int64_t type) { return counterOf(session, type).difficulty; }
}  // namespace practice
