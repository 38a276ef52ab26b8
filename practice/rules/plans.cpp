// Plans: step-by-step rewards for progress in the campaign, the tower and the trial.
#include <utility>

#include "cache/purchase.h"
#include "practice/rules.h"
#include "practice/rules/recharge.h"
#include "practice/rules/trial.h"
#include "tables/campaign.h"
#include "tables/local_data.h"

namespace practice {

static constexpr int64_t CAMPAIGN = 1, CLIMB = 2, TRIAL = 3, PASS = 9, PLANS[] = {CAMPAIGN, CLIMB, TRIAL, PASS};
static const Kept<std::map<int64_t, int64_t>> lastClaimed("plans");
struct ToldPlans : std::map<int64_t, int64_t> {};  // the progress that the client has been sent

static player::Plan planOf(Session& session, int64_t tid) {
    const player::Player& player = session.role->player;
    int64_t reached = player.tower_process;
    if (tid == CAMPAIGN) reached = player.levelid;
    if (tid == TRIAL) reached = bestTrialLevel(session);
    const bool active = tid != PASS || hasPass(session, CLIMB_PASS_PACK);
    return {.tid = tid, .val = reached, .activation = active, .rewardindex = lastClaimed(session)[tid]};
}

static const Handler list([](Session& session, const player::MSG_PLAYER_PLAN_REQ&,
                             player::MSG_PLAYER_PLAN_RESP& answer) {
    for (int64_t tid : PLANS) {
        answer.planlist.push_back(planOf(session, tid));
        session.remembered<ToldPlans>()[tid] = answer.planlist.back().val;
    }
});
static const Handler claim([](Session& session, const player::MSG_PLAYER_GETREWARD_REQ& request,
                              player::MSG_PLAYER_GETREWARD_RESP& answer) {
    const player::Plan plan = planOf(session, request.tid);
    const auto step = getStageClearData(request.tid, request.rewardindex);
    answer.tid = request.tid;
    answer.rewardindex = plan.rewardindex;
    require(step && request.rewardindex == plan.rewardindex + 1 && plan.val >= step->Param && plan.activation);
    answer.award = session.give(step->u_Reward.pairs());
    lastClaimed(session)[request.tid] = answer.rewardindex = request.rewardindex;
});
static const On tell(Changed, [](Session& session) {
    for (auto& [tid, known] : session.remembered<ToldPlans>()) {
        const player::Plan plan = planOf(session, tid);
        if (std::exchange(known, plan.val) != plan.val) session.push(player::MSG_PLAYER_PLANUPDATE_RESP{.plan = plan});
    }
});
}  // namespace practice
