// The chain of main tasks and the tasks of the day.
#include "practice/rules.h"
#include "proto/mission.h"
#include "tables/task.h"

namespace practice {

enum { Daily = 1, Main = 6 };                                              // data types of the mission messages
static const Kept<std::map<int64_t, std::set<int64_t>>> claimed("tasks");  // rows, by data type
struct ToldTasks : std::map<int64_t, std::pair<int64_t, int64_t>> {};      // progress and status, as the client knows

// What the practice game does not count is done as soon as it is asked for.
template <class Row>
static void list(Session& session, int64_t type, std::vector<mission::Mission>& missions) {
    const std::set<int64_t>& done = claimed(session)[type];
    for (const Row& row : g_tabSrc<Row>()) {
        const int64_t progress = done.count(row.id) || !isCounted(row.Type)
                                     ? row.Progress
                                     : progressOf(*session.role, row.Type, row.u_Param[0], type == Daily);
        missions.push_back({type * 1000 + row.id, row.id, std::min<int64_t>(progress, row.Progress), type,
                            int64_t(done.count(row.id))});
    }
}
static std::vector<mission::Mission> missions(Session& session, int64_t type) {
    std::vector<mission::Mission> missions;
    if (type == Daily) list<TAB_DailyMission>(session, type, missions);
    if (type == Main) list<TAB_MainTask>(session, type, missions);
    return missions;
}

static const Handler lists([](Session& session, const mission::MSG_MISSION_GET_LIST_REQ& request,
                              mission::MSG_MISSION_GET_LIST_RESP& answer) {
    answer.datatype = request.datatype;
    answer.list = missions(session, request.datatype);
    for (const mission::Mission& mission : answer.list)
        session.remembered<ToldTasks>()[mission.id] = {mission.progress, mission.status};
});
static const On tell(Changed, [](Session& session) {
    ToldTasks& told = session.remembered<ToldTasks>();
    if (told.empty()) return;
    for (const int64_t type : {Daily, Main})
        for (const mission::Mission& mission : missions(session, type)) {
            const auto known = told.find(mission.id);
            const std::pair now(mission.progress, mission.status);
            if (known == told.end() || known->second == now) continue;
            known->second = now;
            session.push(mission::MSG_MISSION_UPDATE_RESP{.mission = mission});
        }
});
static const Handler claim([](Session& session, const mission::MSG_MISSION_GET_REWARD_REQ& request,
                              mission::MSG_MISSION_GET_REWARD_RESP& answer) {
    answer.datatype = request.datatype;
    const auto main = g_tab<TAB_MainTask>(request.datatype == Main ? request.configid : 0);
    const auto daily = g_tab<TAB_DailyMission>(request.datatype == Daily ? request.configid : 0);
    const int64_t wanted = main ? main->Progress : daily->Progress;
    const std::vector<mission::Mission> all = missions(session, request.datatype);
    require(std::any_of(all.begin(), all.end(), [&](const mission::Mission& mission) {
        return mission.configid == request.configid && !mission.status && mission.progress >= wanted;
    }));
    claimed(session)[request.datatype].insert(request.configid);
    session.role->player.enliven += daily->Enliven;
    answer.award = session.giveDrop(main ? main->Dropid : daily->Dropid);
});
static const Handler activityBox([](Session& session, const mission::MSG_MISSION_DAY_ENLIVEN_REQ& request,
                                    mission::MSG_MISSION_DAY_ENLIVEN_RESP& answer) {
    player::Player& player = session.role->player;
    const auto box = g_tab<TAB_DailyActive>(request.configid);
    require(box && player.enliven >= box->Enliven);
    const int64_t bit = int64_t(1) << (box->id - 1);
    require(!(player.enliven_award & bit));
    player.enliven_award |= bit;
    answer.award = session.giveDrop(box->Dropid);
});

static const On comeAgain(NewDay, [](Session& session) {
    claimed(session).erase(Daily);
    session.role->player.enliven = session.role->player.enliven_award = 0;
});
static const On veteran(Veteran, [](Session& session) {
    for (const TAB_MainTask& task : g_tabSrc<TAB_MainTask>()) claimed(session)[Main].insert(task.id);
});
}  // namespace practice
