// The funds and the value weekly card. Their paid rewards can only be claimed after the purchase.
#include "cache/activity_rules.h"
#include "practice/activity.h"

using namespace activity;

namespace practice {
static constexpr int64_t FREE_TAKEN = 1, BOTH_TAKEN = 3;

static bool isBought(const ActivityRecord& record) { return record.lastRule(RULE_1035)->progress > 0; }

// The purchase also opens the days before it.
static void showDays(const Activity& act, ActivityRecord& record) {
    const int64_t day = isBought(record) ? act.openday : 0;
    for (Rule& rule : record.rule)
        if (rule.ruletype == GIFT_1002) rule.progress = day;
}

static void showLevels(const Activity&, ActivityRecord& record) {
    if (isBought(record)) return;
    for (Rule& rule : record.rule) rule.progress = 0;
}

static void sellPoints(const Activity& act, const Rule& sale, int64_t points) {
    using namespace coinFund;
    require(seasonOf(act.session.world, act.session.serverid).day >= conditionOf(sale, SOLD_FROM), ERR_NOT_REACHED);
    act.session.pay(times({{conditionOf(sale, CURRENCY), conditionOf(sale, PRICE)}}, counted(points)));
    for (const Rule& rule : act.plan.data.rule)
        if (isFundStep(rule)) act.step(rule.index).progress += points;
}

static void operateFund(const Activity& act, const Rule& rule, MSG_ACTIVITY_OPERATION_RESP& answer) {
    if (rule.ruletype == POINTS_9020) return sellPoints(act, rule, answer.param.empty() ? 0 : answer.param[0]);
    require(isFundStep(rule) && rule.rewardstatus != BOTH_TAKEN, ERR_CLAIMED);
    require(rule.rewardstatus == FREE_TAKEN && isBought(act.record()), ERR_NOT_REACHED);
    act.step(rule.index).status = BOTH_TAKEN;
    answer.award = act.session.give(amountsOf(rule.cost));
}

// A main task counts the claims of this fund.
static std::vector<item::Award> claimStageReward(const Activity& act, const Rule& rule, int64_t count) {
    act.session.role->did(PassReward);
    return act.claimUsually(rule, count);
}

// Each of the activity's `products` is a fund. Its `week` of rewards repeats. A bought fund has a note with the
// product's number, which lists the claimed days.
static std::vector<BargainFund> bargainFunds(const Activity& act) {
    std::vector<BargainFund> funds;
    for (const Value& given : act.plan.file["products"].items()) {
        BargainFund fund{
            .sinfo = act.sinfo(), .rechargeid = given["id"].toInt(), .period = act.plan.file["days"].toInt()};
        fund.sinfo.inside = fund.sinfo.picture = int64_t(funds.size()) + 1;
        fund.sinfo.gmid += int64_t(funds.size());
        fund.sinfo.activityname = given["title"].toText();
        const auto note = act.run().notes.find(std::to_string(fund.rechargeid));
        fund.activation = note != act.run().notes.end();
        fund.day = fund.activation ? act.openday : 0;
        for (int64_t day = 1; day <= fund.period; day++) {
            const Value& prize = given["week"][int(size_t(day - 1) % given["week"].size())];
            const bool taken = fund.activation && std::count(note->second.begin(), note->second.end(), day);
            fund.reward.push_back(
                {.day = day, .status = taken, .award = {{.configid = prize[0].toInt(), .count = prize[1].toInt()}}});
        }
        funds.push_back(std::move(fund));
    }
    return funds;
}

static void noteBargainFund(const Activity& act, const Deed& deed) {
    for (const Value& given : act.plan.file["products"].items())
        if (deed.goal == Recharged && deed.subject == given["id"].toInt())
            require(act.run().notes.insert({std::to_string(deed.subject), {}}).second, ERR_SOLD_OUT);
}

static const OwnActivity levelFund({.activityid = activities::GrowthFund, .show = showLevels});
static const OwnActivity newFund({.activityid = activities::LuxuryFund, .show = showDays});
static const OwnActivity valueCard({.activityid = activities::ValueCard, .show = showDays});
static const OwnActivity growthFund({.activityid = activities::StageFund,
                                     .claim = claimStageReward,
                                     .operate = operateFund});
static const OwnActivity coinFund({.activityid = activities::SeasonFund, .operate = operateFund});
static const OwnActivity bargainFund({.activityid = activities::BargainFund, .deed = noteBargainFund});

static const Handler bargains([](Session& session, const MSG_ACTIVITY_BARGAINFUND_REQ&,
                                 MSG_ACTIVITY_BARGAINFUND_RESP& answer) {
    if (const auto act = runningActivity(session, activities::BargainFund)) {
        answer.sinfo = act->sinfo();
        answer.list = bargainFunds(*act);
    }
});
static const Handler claimBargain([](Session& session, const MSG_ACTIVITY_GETBARGAINFUND_REQ& request,
                                     MSG_ACTIVITY_GETBARGAINFUND_RESP& answer) {
    const auto act = runningActivity(session, activities::BargainFund);
    require(act, ERR_ACTIVITY_OVER);
    for (const BargainFund& fund : bargainFunds(*act)) {
        if (fund.sinfo.gmid != request.gmid) continue;
        require(request.index >= 1 && request.index <= fund.day, ERR_NOT_REACHED);
        const BargainFundReward& day = fund.reward.at(size_t(request.index - 1));
        require(day.status == 0, ERR_CLAIMED);
        act->run().notes[std::to_string(fund.rechargeid)].push_back(day.day);
        answer.index = day.day;
        answer.gmid = request.gmid;
        answer.award = session.give(amountsOf(day.award));
        return;
    }
    refuse(ERR_ACTIVITY_OVER);
});
}  // namespace practice
