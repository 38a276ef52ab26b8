// The event games of wishes and missions: wish boards, the new year's wishes, the wish summon, loot, and hero events.
#include "cache/activity_rules.h"
#include "frame/numbers.h"
#include "practice/rules/games.h"
#include "practice/rules/vip.h"

using namespace activity;

namespace practice {
namespace {
// The chosen rewards are sent by mail.
namespace board {
using namespace wishBoard;

void operate(const Activity& act, const Rule& rule, Operated& answer) {
    const ActivityRecord record = act.record();
    const std::vector<Rule> places = record.rulesOf(PLACE);
    require(!record.firstRule(WISH)->progress, ERR_CLAIMED);
    if (rule.ruletype == PLACE) {
        const int64_t index = paramOf(answer);
        const Rule& reward = orEmpty(record.ruleAt(index));
        require(!index || (!reward.award.empty() && reached(reward)), ERR_NOT_REACHED);
        for (const Rule& place : places) require(!index || place.progress != index);
        act.step(rule.index).progress = index;
        return;
    }
    require(rule.ruletype == WISH);
    Amounts wished;
    for (const Rule& place : places) {
        require(place.progress, ERR_NOT_REACHED);
        wished += amountsOf(record.ruleAt(place.progress)->award);
    }
    act.step(rule.index).progress = 1;
    mailPrizes(act, wished);
}

const OwnActivity game({.activityid = activities::WishBoard, .claim = noClaims, .operate = operate});
}  // namespace board

// Each rule of the file is a wish. Its condition is what the wish needs, its award lists the options.
namespace new_year {
constexpr int64_t KIND = activities::NewYearWish, STAR = 1076;

struct Wishes {
    int64_t gmid = 0, locked = 0, offerBought = 0;
    std::map<int64_t, ActivityReward> chosen;
    KEEP(gmid, locked, offerBought, chosen)
};

const Kept<Wishes> kept("new year");

const Rule& wishAt(const Activity& act, int64_t index) {
    return act.plan.data.rule[size_t(counted(index, int64_t(act.plan.data.rule.size())) - 1)];
}

void notePurchase(const Activity& act, const Deed& deed) {
    if (deed.goal == Recharged && deed.subject == act.plan.file["products"][0]["id"].toInt())
        stateOf(kept, act).offerBought = 1;
}

const OwnActivity game({.activityid = KIND, .claim = noClaims, .deed = notePurchase});

const Handler info([](Session& session, const MSG_ACTIVITY_MAKEWISH_REQ&, MSG_ACTIVITY_MAKEWISH_RESP& answer) {
    const auto act = runningActivity(session, KIND);
    if (!act) return;
    Wishes own = stateOf(kept, *act);
    const Value& offer = act->plan.file["products"][0];
    answer = {.wishstatus = own.locked,
              .sinfo = act->sinfo(),
              .buygift = offer["award"][0][1].toInt(),
              .itemid = STAR,
              .activityrecharge = offer["id"].toInt(),
              .rechargestatus = own.offerBought};
    for (const Rule& wish : act->record().rule)
        answer.list.push_back({.index = wish.index,
                               .needcount = conditionOf(wish),
                               .itemid = own.chosen[wish.index].configid,
                               .itemnum = own.chosen[wish.index].count,
                               .status = wish.rewardstatus,
                               .des = wish.describe,
                               .list = wish.award});
});
const Handler set([](Session& session, const MSG_ACTIVITY_SETWISH_REQ& request, MSG_ACTIVITY_SETWISH_RESP& answer) {
    const Activity act = runningGame(session, KIND);
    Wishes& own = stateOf(kept, act);
    require(!own.locked, ERR_CLAIMED);
    own.chosen.erase(request.index);
    for (const ActivityReward& option : wishAt(act, request.index).award)
        if (option.configid == request.itemid && option.count == request.itemnum) own.chosen[request.index] = option;
    require(own.chosen.count(request.index) || (!request.itemid && !request.itemnum));
    answer = {.index = request.index, .itemid = request.itemid, .itemnum = request.itemnum};
});
const Handler lock([](Session& session, const MSG_ACTIVITY_LOCKWISH_REQ&, MSG_ACTIVITY_LOCKWISH_RESP& answer) {
    const Activity act = playedGame(session, KIND);
    require(stateOf(kept, act).chosen.size() == act.plan.data.rule.size(), ERR_NOT_REACHED);
    answer.wishStatus = stateOf(kept, act).locked = 1;
});
const Handler claim([](Session& session, const MSG_ACTIVITY_GETWISH_REQ& request, MSG_ACTIVITY_GETWISH_RESP& answer) {
    const Activity act = playedGame(session, KIND);
    Wishes& own = stateOf(kept, act);
    require(own.locked && session.role->held(STAR) >= conditionOf(wishAt(act, request.index)), ERR_NOT_REACHED);
    require(!std::exchange(act.step(request.index).status, 1), ERR_CLAIMED);
    answer.index = request.index;
    answer.award = session.give(amountsOf({own.chosen[request.index]}));
});
}  // namespace new_year

// A candidate's first award is the hero, the others are the prizes of his draws. All candidates share one draw count.
namespace summon {
using namespace wishSummon;
constexpr int64_t WISH_DRAW = 1101;  // a deed that the wish gifts count

struct Wish {
    int64_t gmid = 0, place = 1, sinceHero = 0;
    KEEP(gmid, place, sinceHero)
};

const Kept<Wish> kept("wish summon");

void show(const Activity& act, ActivityRecord& record) {
    for (Rule& rule : record.rule) {
        if (rule.ruletype == WISHED) rule.progress = stateOf(kept, act).place;
        if (rule.ruletype == CANDIDATE) rule.progress = stateOf(kept, act).sinceHero;
    }
}

void operate(const Activity& act, const Rule& rule, Operated& answer) {
    Wish& own = stateOf(kept, act);
    const std::vector<Rule> candidates = act.record().rulesOf(CANDIDATE);
    require(rule.ruletype == CHANGE || rule.ruletype == DRAW);
    if (rule.ruletype == CHANGE) {
        act.session.pay({{conditionOf(rule, CHANGE_ITEM), conditionOf(rule, CHANGE_PRICE)}});
        own.place = counted(paramOf(answer), int64_t(candidates.size()));
        return;
    }
    act.session.pay({{conditionOf(rule, DRAW_ITEM), conditionOf(rule, DRAW_PRICE)}});
    const Rule& wished = candidates[size_t(own.place - 1)];
    const Amounts prizes = amountsOf(wished.award);
    answer.award = giveDraws(act.session, conditionOf(rule, DRAWS), [&]() -> Amounts {
        own.sinceHero = (own.sinceHero + 1) % conditionOf(wished);
        return {prizes[own.sinceHero ? 1 + luck(act.session, prizes.size() - 1) : 0]};
    });
    act.session.role->did(WISH_DRAW, conditionOf(rule, DRAWS));
}

const OwnActivity game({.activityid = activities::WishSummon, .show = show, .claim = noClaims, .operate = operate});
}  // namespace summon

namespace loot {
using namespace lootWheel;

void show(const Activity&, ActivityRecord& record) {  // only missions count for the boxes
    const auto isDone = [](const Rule& rule) { return rule.ruletype != RULE_1024 && claimed(rule); };
    const int64_t done = std::count_if(record.rule.begin(), record.rule.end(), isDone);
    for (Rule& rule : record.rule)
        if (rule.ruletype == RULE_1024) rule.progress = done;
}

std::vector<item::Award> claim(const Activity& act, const Rule& rule, int64_t count) {
    if (rule.ruletype != DRAW) return act.claimUsually(rule, count);
    require(count == conditionOf(rule, DRAWS));
    act.session.pay({{conditionOf(rule, ITEM), conditionOf(rule, PRICE)}});
    const Amounts wheel = amountsOf(act.record().firstRule(DRAW)->award);
    return giveDraws(act.session, count, [&] { return Amounts{oneOf(act.session, wheel)}; });
}

const OwnActivity game({.activityid = activities::LuckyLoot, .show = show, .claim = claim});
}  // namespace loot

std::vector<item::Award> claimInTier(const Activity& act, const Rule& rule, int64_t count) {
    require(vipLevel(act.session) >= conditionOf(rule, heroCollection::VIP_LEVEL), ERR_VIP_LEVEL);
    require(!heroCollection::followsUnfinished(act.record(), rule.subid), ERR_NOT_REACHED);
    return act.claimUsually(rule, count);
}

const OwnActivity collection({.activityid = activities::HeroCollection, .claim = claimInTier});

// The rewards of the first two missions are sent by mail. The progress of the last rule is the number of missions done.
namespace visit {
constexpr int64_t MAILED = 2;

void show(const Activity&, ActivityRecord& record) {
    record.rule.back().progress = std::count_if(record.rule.begin(), record.rule.end() - 1, reached);
}

void mailWhatIsEarned(const Activity& act, const Deed& deed) {
    if (deed.goal != Recharged && deed.goal != SeniorSummon) return;
    for (const Rule& rule : act.record().rule) {
        if (rule.index > MAILED || !claimable(rule)) continue;
        act.step(rule.index).status = 1;
        mailPrizes(act, amountsOf(rule.award));
    }
}

const OwnActivity game({.activityid = activities::HeroVisit, .show = show, .deed = mailWhatIsEarned});
}  // namespace visit
}  // namespace
}  // namespace practice
