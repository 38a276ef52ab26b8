// Activities that give rewards every day after a recharge or a purchase: the first recharge and the cards.
#include "cache/activity_rules.h"
#include "practice/activity.h"

namespace practice {
static constexpr int64_t MONTH = 30, SMALL_CARD = 1;

// Each rule of type 1033 counts the days since its amount was recharged: 0 before, 1 on that day. The note with the
// name of the amount has the day.
static int64_t daysSince(const Activity& act, int64_t amount) {
    const auto& notes = act.run().notes;
    const auto since = notes.find(std::to_string(amount));
    return since == notes.end() ? 0 : act.openday - since->second.at(0) + 1;
}

static bool startCounts(const Activity& act) {  // true if a count begins now
    bool begun = false;
    for (const Rule& rule : act.plan.data.rule)
        if (rule.ruletype == RULE_1033 && act.step(rule.index).progress >= conditionOf(rule))
            begun |= act.run().notes.insert({std::to_string(conditionOf(rule)), {act.openday}}).second;
    return begun;
}

static int64_t cardDay(const Activity& card) { return daysSince(card, conditionOf(card.plan.data.rule.front())); }

static int64_t indexOf(const Activity& act, int64_t type) {
    for (const Rule& rule : act.plan.data.rule)
        if (rule.ruletype == type) return rule.index;
    return 0;
}

static const OwnActivity firstRecharge({
    .activityid = activities::FirstRecharge,
    .show =
        [](const Activity& act, ActivityRecord& record) {
            for (Rule& rule : record.rule)
                if (rule.ruletype == GIFT_1002)
                    rule.progress = daysSince(act, conditionOf(rule, rechargeSteps::RECHARGE));
        },
    .deed =
        [](const Activity& act, const Deed& deed) {
            if (deed.goal == Recharged) startCounts(act);
        },
});
static const On veteran(Veteran, [](Session& session) {
    const auto act = runningActivity(session, activities::FirstRecharge);
    if (!act) return;
    countDeed(*act, {Recharged, session.role->player.vipexp});
    startCounts(*act);
});

static const OwnActivity monthCard({
    .activityid = activities::MonthCards,
    .show =
        [](const Activity& card, ActivityRecord& record) {
            const int64_t day = cardDay(card);
            for (Rule& rule : record.rule)
                if (rule.ruletype == GIFT_1002) rule.progress = day;
        },
    .deed =
        [](const Activity& card, const Deed& deed) {
            if (deed.goal != Recharged || !startCounts(card)) return;
            player::Player& player = card.session.role->player;
            int64_t& end = card.plan.data.picture == SMALL_CARD ? player.vipcardlow : player.vipcardhigh;
            end = dayStart(card.session.now(), MONTH) - 1;
        },
    .newDay =
        [](const Activity& card) {
            if (cardDay(card) <= MONTH) return;
            card.run().steps.clear();
            card.run().notes.clear();
        },
});

static const OwnActivity lifetimeCard({
    .activityid = activities::LifetimeCard,
    .claim =
        [](const Activity& card, const Rule& rule, int64_t count) {
            require(rule.ruletype == GIFT_1002);
            return card.claimUsually(rule, count);
        },
    .operate =
        [](const Activity& card, const Rule& rule, activity::MSG_ACTIVITY_OPERATION_RESP& answer) {
            require(rule.ruletype == STORE_9008 && rule.progress > 0, ERR_NOT_REACHED);
            answer.award = card.session.give(times(amountsOf(rule.award), rule.progress));
            card.step(rule.index).progress = 0;
        },
    .deed =
        [](const Activity& card, const Deed& deed) {  // the day of the purchase is the first day
            if (deed.goal == Recharged &&
                deed.subject == conditionOf(*card.record().firstRule(RULE_1035), sale::PRODUCT))
                card.step(indexOf(card, STORE_9008)).progress++;
        },
    .newDay =
        [](const Activity& card) {
            if (card.step(indexOf(card, RULE_1035)).progress > 0)
                card.step(indexOf(card, STORE_9008)).progress += card.run().sinceLogin;
        },
});
}  // namespace practice
