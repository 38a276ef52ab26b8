// Activities with a ranking of the role and computer players. Rewards are mailed after the end.
#include "cache/activity_rules.h"
#include "frame/numbers.h"
#include "practice/activity.h"
#include "practice/people.h"
#include "practice/rules/mail.h"
#include "practice/rules/rankings.h"

namespace practice {
namespace {
constexpr int64_t RIVALS = 50, RESULT_MAIL = 1601;

struct RaceResult {
    int64_t end = 0, score = 0;
    KEEP(end, score)
};

const Kept<std::map<int64_t, RaceResult>> unpaid("races");  // by the type of the ranking

int64_t typeOfRace(const ActivityPlan& plan) { return plan.data.rule.empty() ? 0 : plan.file["race"].toInt(); }
int64_t scoreOf(const Activity& race) { return usualProgress(race, race.plan.data.rule[0]); }

// The score of a computer player. The best one ends a little above the last target. `place` counts from 0.
int64_t rivalScore(const ActivityPlan& plan, int64_t place, int64_t day) {
    const int64_t days = plan.file["days"].toInt(1), behind = RIVALS - place;
    const int64_t best = conditionOf(plan.data.rule.back()) * 5 / 4;
    return divided(best * behind * behind * std::min(day, days), RIVALS * RIVALS * days);
}

const OnRanking rank([](Session& session, int64_t type, std::optional<std::vector<ranking::Ranker>>& list) {
    for (const Activity& race : runningActivities(session)) {
        if (!type || typeOfRace(race.plan) != type) continue;
        list.emplace();
        const auto add = [&](const Person& who, int64_t score) {
            if (score <= 0) return;
            list->push_back(card<ranking::Ranker>(session, who));
            list->back().param = score;
        };
        add(self(session), scoreOf(race));
        const std::vector<Person>& rivals = people(session.serverid);
        for (int64_t place = 0; place < RIVALS && !rivals.empty(); place++)
            add(rivals[size_t(place * 3 + type) % rivals.size()], rivalScore(race.plan, place, race.openday));
        std::stable_sort(list->begin(), list->end(), g_sort_table_max(&ranking::Ranker::param));
        for (size_t i = 0; i < list->size(); i++) (*list)[i].index = int64_t(i) + 1;
    }
});

const On remember(Changed, [](Session& session) {
    for (const Activity& race : runningActivities(session))
        if (typeOfRace(race.plan) && session.now() < race.end && scoreOf(race) > 0)
            unpaid(session)[typeOfRace(race.plan)] = {race.end, scoreOf(race)};
});
const On pay(NewDay, [](Session& session) {
    for (const ActivityPlan& plan : activityPlans()) {
        const auto result = unpaid(session).find(typeOfRace(plan));
        if (result == unpaid(session).end() || session.now() < result->second.end) continue;
        int64_t place = 1;
        while (place <= RIVALS && rivalScore(plan, place - 1, plan.file["days"].toInt(1)) > result->second.score)
            place++;
        unpaid(session).erase(result);
        for (const Rule& band : plan.data.rank)
            if (place >= conditionOf(band, rankPrize::FIRST) && place <= conditionOf(band, rankPrize::LAST))
                sendMail(session, RESULT_MAIL, {plan.data.activityname, std::to_string(place)}, amountsOf(band.award));
    }
});
}  // namespace
}  // namespace practice
