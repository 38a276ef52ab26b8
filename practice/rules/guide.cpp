// The player's progress in the guides.
#include "tables/guide.h"

#include "practice/rules.h"

namespace practice {

static const Handler steps([](Session& session, const player::MSG_PLAYER_GETGUIDE_REQ&,
                              player::MSG_PLAYER_GETGUIDE_RESP& answer) {
    answer.guide1 = session.role->guide;
    answer.guide2 = session.role->weakGuide;
});
static const Handler step([](Session& session, const player::MSG_PLAYER_GUIDID_REQ& request) {
    session.role->guide = request.guidid;
    session.role->weakGuide = request.guidid2;
});
static const Kept<std::set<int64_t>> rewarded("guide-rewards");  // steps
static const Handler stepReward([](Session& session, const player::MSG_PLAYER_GETGUIDIDREWARD_REQ& request,
                                   player::MSG_PLAYER_GETGUIDIDREWARD_RESP&) {
    const List reward = g_tab<TAB_Guide>(request.guidid)->u_Reward;
    require(reward[0].size() > 0 && rewarded(session).insert(request.guidid).second);
    session.give(reward.pairs());
});
static const On withoutTutorial(NewRole, [](Session& session) {
    if (!session.world.options.tutorial) session.role->guide = GUIDE_FINISHED;
});
static const On veteran(Veteran, [](Session& session) { session.role->guide = GUIDE_FINISHED; });
}  // namespace practice
