// The battle pass, the box upgrade, the packs with picks or goals, and the lines of fast growth.
#include <utility>

#include "cache/activity_rules.h"
#include "frame/durations.h"
#include "practice/activity.h"
#include "proto/recharge.h"
#include "tables/offer.h"

using namespace activity;

namespace practice {
static const Rule* boughtBy(const Deed& deed, const ActivityData& data) {  // null if the deed bought none of its rules
    if (deed.goal != Recharged) return nullptr;
    for (const Rule& rule : data.rule)
        if (rule.ruletype == RULE_1035 && conditionOf(rule, sale::PRODUCT) == deed.subject) return &rule;
    return nullptr;
}

// --- two lines of rewards: `award` is free, `cost` holds those for players who have paid ---
static bool hasPaid(const Activity& act) {
    const std::vector<Rule> purchases = act.record().rulesOf(RULE_1035);
    return !purchases.empty() && purchases.back().progress > 0;
}

static void add(Amounts& all, const std::vector<ActivityReward>& lines) {
    for (const ActivityReward& line : lines) {
        const auto same = std::find_if(all.begin(), all.end(), [&](auto& one) { return one.id == line.configid; });
        if (same == all.end())
            all.push_back({line.configid, line.count});
        else
            same->count += line.count;
    }
}

static Amounts missedPremium(const Activity& act) {
    Amounts missed;
    for (const Rule& rule : act.record().rule)
        if (claimed(rule)) add(missed, rule.cost);
    return missed;
}

static Amounts newPassLevels(const Activity& act) {
    const bool paid = hasPaid(act);
    Amounts due;
    for (const Rule& level : act.record().rulesOf(RULE_1040)) {
        if (!claimable(level)) continue;
        act.step(level.index).status = 1;
        add(due, level.award);
        if (paid) add(due, level.cost);
    }
    return due;
}

static void grantPassRewards(const Activity& act, const Deed& deed) {
    const bool points = deed.goal == Gained && deed.subject == act.plan.file["points"].toInt();
    const Amounts due = points ? newPassLevels(act) : boughtBy(deed, act.plan.data) ? missedPremium(act) : Amounts();
    if (!due.empty()) act.session.pushAfterAnswer(MSG_ACTIVITY_ONREWARD_RESP{.award = act.session.give(due)});
}

static void renewWeeklyMissions(const Activity& act) {
    const std::vector<int64_t> week{(act.openday - 1) / 7};
    if (std::exchange(act.run().notes["week"], week) == week) return;
    for (const Rule& rule : act.plan.data.rule)
        if (conditionOf(rule, battlePass::GROUP) == battlePass::Weekly) act.run().steps.erase(rule.index);
}

static std::vector<item::Award> claimMission(const Activity& act, const Rule& rule, int64_t count) {
    require(rule.ruletype != RULE_1040);
    return act.claimUsually(rule, count);
}

static const OwnActivity pass({.activityid = activities::BattlePass,
                               .claim = claimMission,
                               .deed = grantPassRewards,
                               .newDay = renewWeeklyMissions});

static std::vector<item::Award> claimBoxes(const Activity& act, Rule task, int64_t count) {
    if (hasPaid(act)) task.award.insert(task.award.end(), task.cost.begin(), task.cost.end());
    return act.claimUsually(task, count);
}

static void makeUpBoxes(const Activity& act, const Deed& deed) {
    const Rule* const upgrade = boughtBy(deed, act.plan.data);
    if (!upgrade) return;
    act.session.push(MSG_ACTIVITY_ONREWARD_RESP{
        .gmid = act.gmid, .index = upgrade->index, .rewardstatus = 1, .award = act.session.give(missedPremium(act))});
}

static const OwnActivity boxUpgrade({.activityid = activities::BoxUpgrade, .claim = claimBoxes, .deed = makeUpBoxes});

// --- packs whose content the player picks; a pick is a place in the pool, from 1 ---
static std::string picksKey(const Rule& pack) { return "picks" + std::to_string(pack.index); }

static void showPicks(const Activity& act, ActivityRecord& record) {
    const auto& notes = act.run().notes;
    for (Rule& pack : record.rule) {
        const auto picks = notes.find(picksKey(pack));
        for (size_t slot = 0; slot < pack.rewardpool.size(); slot++) {
            const auto& pool = pack.rewardpool[slot].award;
            const size_t place = picks != notes.end() && slot < picks->second.size() ? size_t(picks->second[slot]) : 0;
            pack.award.push_back(place >= 1 && place <= pool.size() ? pool[place - 1] : ActivityReward());
        }
    }
}

static void pick(const Activity& act, const Rule& pack, MSG_ACTIVITY_OPERATION_RESP& answer) {
    require(!reached(pack), ERR_SOLD_OUT);
    require(answer.param.size() == pack.rewardpool.size());
    for (size_t slot = 0; slot < answer.param.size(); slot++)
        require(size_t(answer.param[slot]) <= pack.rewardpool[slot].award.size());
    act.run().notes[picksKey(pack)] = answer.param;
}

static const OwnActivity chosenPacks({.activityid = activities::ChosenPacks, .show = showPicks, .operate = pick});

// --- lists of packs; the progress of a free gift is the number of its claims ---
static void showClaims(const Activity&, ActivityRecord& record) {
    for (Rule& rule : record.rule)
        if (rule.ruletype == GIFT_1002) rule.progress = rule.rewardstatus;
}

static std::vector<item::Award> claimFreeGift(const Activity& act, Rule gift, int64_t count) {
    require(gift.ruletype == GIFT_1002);
    gift.progress = conditionOf(gift);
    return act.claimUsually(gift, count);
}

static const OwnActivity lists({.activityid = activities::Packs, .show = showClaims, .claim = claimFreeGift});

// When a certain rule is fulfilled, it unlocks a growth pack, which is then sold for some days.
static std::string sinceKey(const Rule& pack) { return "since" + std::to_string(pack.index); }

static bool isUnlocked(const Activity& act, const Rule& pack) {
    for (const Rule& goal : act.plan.data.rule)
        if (goal.index == conditionOf(pack, growthPacks::UNLOCKED_BY))
            return usualProgress(act, goal) >= conditionOf(goal);
    return false;
}

static int64_t saleStart(const Activity& act, const Rule& pack) {
    const auto noted = act.run().notes.find(sinceKey(pack));
    return noted != act.run().notes.end() ? noted->second.at(0) : act.start + (act.openday - 1) * DAY;
}

static void showGrowthPacks(const Activity& act, ActivityRecord& record) {
    showClaims(act, record);
    for (Rule& pack : record.rule)
        if (isUnlocked(act, pack)) {
            pack.condition.resize(growthPacks::SOLD_SINCE - 1);
            pack.condition.push_back(saleStart(act, pack));
        }
}

static void checkGrowthSale(const Activity& act, const Deed& deed) {
    const Rule* const pack = boughtBy(deed, act.plan.data);
    if (!pack) return;
    require(isUnlocked(act, *pack), ERR_NOT_REACHED);
    require(act.session.now() <= saleStart(act, *pack) + conditionOf(*pack, growthPacks::DAYS) * DAY,
            ERR_ACTIVITY_OVER);
}

static std::vector<item::Award> claimGrowthGift(const Activity& act, const Rule& gift, int64_t count) {
    require(isUnlocked(act, gift), ERR_NOT_REACHED);
    return claimFreeGift(act, gift, count);
}

static const OwnActivity growthPacks(
    {.activityid = activities::GrowthPath, .show = showGrowthPacks, .claim = claimGrowthGift, .deed = checkGrowthSale});
static const On noteSaleStarts(Changed, [](Session& session) {
    const auto act = runningActivity(session, activities::GrowthPath);
    if (!act) return;
    for (const Rule& pack : act->plan.data.rule) {
        if (!isUnlocked(*act, pack) || act->run().notes.count(sinceKey(pack))) continue;
        const int64_t today = saleStart(*act, pack);
        act->run().notes[sinceKey(pack)] = {today};
    }
});

// --- fast growth ---
static const Kept<std::map<int64_t, int64_t>> growthSteps("fast growth");  // by line

static std::map<int64_t, int64_t>& stepsOf(Session& session) {
    auto& steps = growthSteps(session);
    for (const TAB_ExtraGift& step : g_tabSrc<TAB_ExtraGift>()) steps.emplace(step.Type, step.Level);
    return steps;
}

static const Handler lines([](Session& session, const recharge::MSG_RECHARGE_BARGAINGIFT_REQ&,
                              recharge::MSG_RECHARGE_BARGAINGIFT_RESP& answer) {
    const auto& reached = stepsOf(session);
    for (const TAB_ExtraGift& step : g_tabSrc<TAB_ExtraGift>())  // a line without a further step is no longer offered
        if (reached.at(step.Type) == step.Level) answer.list.push_back({.type = step.Type, .curlevel = step.Level});
});
static const Handler buyStep([](Session& session, const recharge::MSG_RECHARGE_BUYBARGAINGIFT_REQ& request,
                                recharge::MSG_RECHARGE_BUYBARGAINGIFT_RESP& answer) {
    require(stepsOf(session).count(request.type));
    int64_t& level = stepsOf(session)[request.type];
    const auto steps = g_tabSrc<TAB_ExtraGift>(
        [&](const TAB_ExtraGift& step) { return step.Type == request.type && step.Level == level; });
    require(!steps.empty(), ERR_SOLD_OUT);
    const TAB_ExtraGift& step = *steps.front();
    require(session.role->player.lv >= step.TypeLevel, ERR_LEVEL);
    if (step.Discount) session.pay({{step.u_Cost[0], step.u_Cost[1]}});
    answer.award = session.give(step.u_Gift.pairs());
    answer.type = request.type;
    answer.curlevel = ++level;
});
}  // namespace practice
