// The dispatch board. The tables' weights decide which missions appear. A mission is complete when its time is over.
#include "cache/DispatchCache.h"
#include "cache/purchase.h"
#include "practice/activity.h"
#include "practice/deeds.h"
#include "practice/rules.h"
#include "practice/rules/recharge.h"
#include "proto/adventure.h"
#include "tables/global_value.h"

namespace practice {
namespace {
using namespace adventure;
constexpr int64_t OPEN_MISSIONS = 6, FREE_REFRESHES = 2, REFRESHES_OF_PACK = 3;

struct Board {
    std::vector<Adventure> missions;
    int64_t refreshes = 0;  // free refreshes used today
    KEEP(missions, refreshes)
};

const Kept<Board> board("dispatch");

int64_t weighted(const std::vector<List::Pair>& choices, Role& role) {
    std::vector<double> weights;
    for (const List::Pair& choice : choices) weights.push_back(double(choice.count));
    return choices.empty()
               ? 0
               : choices[std::discrete_distribution<size_t>(weights.begin(), weights.end())(role.random)].id;
}

// The first mission of a board is for beginners. A role that has never sent any heroes only gets such missions, and
// only ones that its heroes can do.
int64_t drawMission(Session& session, bool first) {
    const bool beginner = progressOf(*session.role, Expedition) == 0;
    enum : int64_t { Usual = 1, Better = 3, ForBeginners = 6 };  // rows of TAB_AdventureType
    int64_t draw = packsBought(session, BETTER_DISPATCHES_PACK) ? Better : Usual;
    if (first || beginner) draw = ForBeginners;
    const std::vector<List::Pair> kinds = g_tab<TAB_AdventureType>(draw)->u_RandType.pairs();
    int64_t kind = weighted(kinds, *session.role);
    if (draw == Better) kind = std::max(kind, weighted(kinds, *session.role));  // a higher kind is a higher grade
    std::vector<HeroPtr> heroes;
    for (const hero::Hero& hero : session.role->heroes) heroes.push_back(std::make_shared<hero::Hero>(hero));
    std::vector<List::Pair> missions, takeable;
    for (const TAB_AdventureMission& row : g_tabSrc<TAB_AdventureMission>()) {
        if (row.RandType != kind) continue;
        missions.push_back({row.id, row.Weight});
        if (meetsStar(row, heroes) && !missingCamp(row, heroes)) takeable.push_back(missions.back());
    }
    return weighted(beginner && !takeable.empty() ? takeable : missions, *session.role);
}

void fillBoard(Session& session) {
    std::vector<Adventure>& missions = board(session).missions;
    int64_t open = std::count_if(missions.begin(), missions.end(), [](const Adventure& one) { return !one.starttime; });
    for (; open < OPEN_MISSIONS; open++)
        missions.push_back({.id = session.role->nextId++, .configid = drawMission(session, open == 0)});
}

bool isOver(const Session& session, const Adventure& mission) {
    return mission.complete || (mission.starttime && missionEnd(mission) <= session.now());
}

bool completeDue(Session& session) {  // true if a mission has just ended
    bool any = false;
    for (Adventure& one : board(session).missions)
        if (!one.complete && isOver(session, one)) {
            one.complete = 1;
            one.heroid.clear();
            any = true;
        }
    return any;
}

int64_t freeRefreshes(Session& session) {
    const int64_t all = FREE_REFRESHES + REFRESHES_OF_PACK * packsBought(session, MORE_DISPATCHES_PACK);
    return std::max<int64_t>(all - board(session).refreshes, 0);
}

std::vector<int64_t> discounts(Session& session) {
    const std::optional<Activity> cheaper = runningActivity(session, activities::DispatchFestival);
    return cheaper ? cheaper->record().parameters : std::vector<int64_t>();
}

MSG_ADVENTURE_LIST_RESP listOf(Session& session) {
    return {.refreshcount = freeRefreshes(session), .adventure = board(session).missions};
}

std::vector<Adventure>::iterator missionOf(Session& session, int64_t id) {
    std::vector<Adventure>& missions = board(session).missions;
    const auto found =
        std::find_if(missions.begin(), missions.end(), [id](const Adventure& one) { return one.id == id; });
    require(found != missions.end());
    return found;
}

const On refill(NewDay, [](Session& session) {
    board(session).refreshes = 0;
    fillBoard(session);
    if (session.inScene) session.push(listOf(session));
});
const On complete(Tick, [](Session& session) {
    if (completeDue(session)) session.push(listOf(session));
});

const Handler list([](Session& session, const MSG_ADVENTURE_LIST_REQ&, MSG_ADVENTURE_LIST_RESP& answer) {
    completeDue(session);
    answer = listOf(session);
});
const Handler refresh([](Session& session, const MSG_ADVENTURE_RENOVAT_REQ&, MSG_ADVENTURE_RENOVAT_RESP& answer) {
    if (freeRefreshes(session) > 0)
        board(session).refreshes++;
    else if (!session.role->pay({{DISPATCH_TICKET, 1}}))
        session.pay({{DIAMONDS, globalValue(DISPATCH_REFRESH_PRICE)}});
    std::vector<Adventure>& missions = board(session).missions;
    missions.erase(
        std::remove_if(missions.begin(), missions.end(), [](const Adventure& one) { return !one.starttime; }),
        missions.end());
    fillBoard(session);
    answer = {.refreshcount = freeRefreshes(session), .adventure = missions};
});
const Handler start([](Session& session, const MSG_ADVENTURE_START_REQ& request, MSG_ADVENTURE_START_RESP& answer) {
    Adventure& mission = *missionOf(session, request.id);
    const TAB_AdventureMission& row = *g_tab<TAB_AdventureMission>(mission.configid);
    require(!mission.starttime && request.heroid.size() <= dispatchSlots(row));
    std::set<int64_t> away;
    for (const Adventure& one : board(session).missions) away.insert(one.heroid.begin(), one.heroid.end());
    std::vector<HeroPtr> party;
    for (const int64_t id : request.heroid) {
        require(away.insert(id).second);
        party.push_back(std::make_shared<hero::Hero>(session.role->ownHero(id)));
    }
    require(meetsStar(row, party) && !missingCamp(row, party), ERR_NOT_REACHED);
    session.pay({dispatchCost(row, discounts(session))});
    mission.heroid = request.heroid;
    answer.id = mission.id;
    answer.starttime = mission.starttime = session.now();
});
const Handler speedUp([](Session& session, const MSG_ADVENTURE_SPEEDUP_REQ& request,
                         MSG_ADVENTURE_SPEEDUP_RESP& answer) {
    Adventure& mission = *missionOf(session, request.id);
    require(mission.starttime);
    const List::Pair price =
        speedUpPrice(*g_tab<TAB_AdventureMission>(mission.configid), missionEnd(mission) - session.now());
    if (!mission.complete && price.count > 0) session.pay({price});
    mission.complete = 1;
    mission.heroid.clear();
    answer.id = mission.id;
});
const Handler claim([](Session& session, const MSG_ADVENTURE_AWARD_REQ& request, MSG_ADVENTURE_AWARD_RESP& answer) {
    require(!request.id.empty());
    Amounts gains;
    for (const int64_t id : request.id) {
        const auto mission = missionOf(session, id);
        require(isOver(session, *mission), ERR_NOT_REACHED);
        gains += rollDrop(g_tab<TAB_AdventureMission>(mission->configid)->Reward, session.role->random);
        board(session).missions.erase(mission);
    }
    answer.id = request.id;
    answer.award = session.give(gains);
});
}  // namespace
}  // namespace practice
