#include "practice/rules/games.h"

#include "cache/ActivityCache.h"
#include "frame/numbers.h"
#include "practice/rules/mail.h"

namespace practice {

Activity runningGame(Session& session, int64_t activityid) {
    const auto act = runningActivity(session, activityid);
    require(act, ERR_ACTIVITY_OVER);
    return *act;
}

Activity playedGame(Session& session, int64_t activityid) {
    const Activity act = runningGame(session, activityid);
    act.announce();
    session.role->changed();
    return act;
}

Amounts pairsOf(const Value& list) {
    Amounts pairs;
    for (const Value& pair : list.items()) pairs.push_back({pair[0].toInt(), pair[1].toInt()});
    return pairs;
}

std::vector<activity::ActivityReward> linesOf(const Amounts& pairs) {
    std::vector<activity::ActivityReward> lines;
    for (const auto& [id, count] : pairs) lines.push_back({.configid = id, .count = count});
    return lines;
}

size_t luck(Session& session, size_t among) {
    require(among > 0, ERR_SOLD_OUT);
    return size_t(session.role->random() % among);
}

List::Pair oneOf(Session& session, const Amounts& prizes) { return prizes[luck(session, prizes.size())]; }

int64_t paramOf(const Operated& answer) {
    require(answer.param.size() == 1);
    return answer.param[0];
}

void mailPrizes(const Activity& act, const Amounts& prizes) {
    constexpr int64_t PRIZE_MAIL = 1611;
    sendMail(act.session, PRIZE_MAIL, {act.plan.data.activityname}, prizes);
}

std::vector<item::Award> openBox(const Activity& act, int64_t place, int64_t points, int64_t& mask) {
    const std::vector<Rule>& boxes = act.plan.data.rule;
    const Rule& box = boxes[size_t(counted(place, int64_t(boxes.size())) - 1)];
    require(!g_isFinishByIndex(mask, place), ERR_CLAIMED);
    require(points >= conditionOf(box), ERR_NOT_REACHED);
    mask |= int64_t(1) << (place - 1);
    return act.session.give(amountsOf(box.award));
}

std::vector<item::Award> noClaims(const Activity&, const Rule&, int64_t) { refuse(); }

std::vector<item::Award> giveDraws(Session& session, int64_t count, const std::function<Amounts()>& draw) {
    std::vector<item::Award> all;
    while (count-- > 0)
        for (const item::Award& award : session.give(draw())) all.push_back(award);
    return all;
}

Amounts quickIdleTokens(Session& session) {
    Amounts tokens;
    for (const Activity& act : runningActivities(session)) {
        const auto page = ActivityState::getActivityDesp(act.plan.data.activityid, act.plan.data.picture);
        if (session.now() < act.end && session.role->player.lv >= page->LvOpen)
            tokens += pairsOf(act.plan.file["tokens"]);
    }
    return tokens;
}

static const On veteran(Veteran, [](Session& session) {  // the veteran has already collected some
    constexpr int64_t CRYSTAL = 1072, SHARD = 1077;
    session.role->did(Gained, 6, CRYSTAL);
    session.role->did(Gained, 15, SHARD);
});
}  // namespace practice
