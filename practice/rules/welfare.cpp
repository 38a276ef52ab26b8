// Everyday activities with special rules.
#include "practice/activity.h"

namespace practice {
static void showLevelGifts(const Activity&, ActivityRecord& record) {
    for (Rule& gift : record.rule)
        if (claimed(gift) && gift.condition.size() >= offer::TAKEN) gift.condition[offer::TAKEN - 1]++;
}

static std::vector<item::Award> claimLevelGift(const Activity& act, const Rule& gift, int64_t count) {
    require(claimed(gift) || copiesLeft(gift), ERR_SOLD_OUT);
    return act.claimUsually(gift, count);
}

static const OwnActivity levelGifts({.activityid = activities::LevelGifts,
                                     .show = showLevelGifts,
                                     .claim = claimLevelGift});

// The exchange: logins and quick idles bring its currency.
static void giveTokens(const Activity& act) {
    if (act.session.now() < act.end && !act.plan.data.rule.empty())
        act.session.give({{firstOf(act.plan.data.rule[0].cost).configid, 60}});
}

static const OwnActivity exchange({.activityid = activities::IdleFestival, .newDay = giveTokens});

// The weekend's eggs. Each can be claimed only on its own day. Status 2: the player has missed it.
static void showEggs(const Activity& act, ActivityRecord& record) {
    for (Rule& egg : record.rule) {
        egg.progress = egg.index == act.openday;
        if (!claimed(egg) && egg.index < act.openday) egg.rewardstatus = 2;
    }
}

static const OwnActivity eggs({.activityid = activities::BackToWork, .show = showEggs});

// The pages of the next two activities show no end. So each begins anew on the day after its last reward.
static void beginAgain(const Activity& act) {
    for (const Rule& rule : act.record().rule)
        if (!claimed(rule)) return;
    act.run().steps.clear();
    act.run().notes.clear();
}

// Counts the days with a recharge of any amount.
static void noteRechargeDay(const Activity& act, const Deed& deed) {
    if (deed.goal != Recharged) return;
    std::vector<int64_t>& days = act.run().notes["days"];
    if (days.empty() || days.back() != act.openday) days.push_back(act.openday);
}

static void showRechargeDays(const Activity& act, ActivityRecord& record) {
    for (Rule& step : record.rule) step.progress = int64_t(act.run().notes["days"].size());
}

static const OwnActivity rechargeDays(
    {.activityid = activities::RechargeDays, .show = showRechargeDays, .deed = noteRechargeDay, .newDay = beginAgain});

// Rewards for the days after a recharge. They count from the day on which the player has reached its amount.
static void noteThreshold(const Activity& act, const Deed& deed) {
    if (deed.goal == Recharged && act.run().notes["since"].empty() && reached(act.record().rule.at(0)))
        act.run().notes["since"] = {act.openday};
}

static void showReturnDays(const Activity& act, ActivityRecord& record) {
    const std::vector<int64_t>& since = act.run().notes["since"];
    for (Rule& day : record.rule)
        if (day.ruletype != RULE_1001) day.progress = since.empty() ? 0 : act.openday - since[0] + 1;
}

static const OwnActivity rechargeReturn(
    {.activityid = activities::RechargeReturn, .show = showReturnDays, .deed = noteThreshold, .newDay = beginAgain});

// The sign-in. After a recharge on the same day, the player can claim today's reward a second time.
static std::vector<item::Award> signIn(const Activity& act, const Rule& day, int64_t count) {
    if (day.rewardstatus != 1 || day.progress != conditionOf(day)) return act.claimUsually(day, count);
    const ActivityRecord record = act.record();
    require(record.lastRule(CHARGE_1001) && reached(*record.lastRule(CHARGE_1001)), ERR_NOT_REACHED);
    act.step(day.index).status = 2;
    return act.session.give(amountsOf(day.award));
}

static const OwnActivity sign({.activityid = activities::SignIn, .claim = signIn});
}  // namespace practice
