// Which deeds advance a rule, by its type.
#include "practice/activity.h"
#include "tables/player.h"

namespace practice {
namespace {
constexpr int64_t STAGE_4001 = 4001, GOLD_9998 = 9998, EXPERIENCE_PER_YUAN = 10;

struct Counted {
    int64_t goal = 0, subject = 0;  // subject 0: any
};

Counted countedBy(const Rule& rule, const Value& given) {
    static const std::map<int64_t, Counted> types = {
        {1001, {Recharged}},        {1003, {Paid, DIAMONDS}}, {1004, {GuildBuild}},    {1005, {GuildFight}},
        {1006, {TowerFight}},       {1007, {Summon}},         {1008, {SeniorSummon}},  {1009, {DimensionSummon}},
        {1010, {ArenaFight}},       {1011, {MakeRune}},       {1012, {Expedition}},    {1017, {BreakThrough}},
        {1018, {QuickIdle}},        {1019, {MakeEquipment}},  {1027, {TreasureHunt}},  {1029, {MakeRune}},
        {1031, {SeniorSummon}},     {1033, {Recharged}},      {1043, {InstanceFight}}, {1046, {Recharged}},
        {GOLD_9998, {HARVEST_GOLD}}};
    if (given.has("goal")) return {given["goal"].toInt(), given["subject"].toInt()};
    constexpr size_t ITEM = 2;
    if (rule.ruletype == RULE_1040 && conditionOf(rule, ITEM)) return {Gained, conditionOf(rule, ITEM)};
    const auto found = types.find(rule.ruletype);
    return found == types.end() ? Counted{} : found->second;
}

// The rules that count each goal. Cached, because there are many deeds, and few of them count for a rule.
struct Counter {
    const ActivityPlan* plan;
    int64_t index, subject;
};

std::multimap<int64_t, Counter> allCounters() {
    std::multimap<int64_t, Counter> counters;
    for (const ActivityPlan& plan : activityPlans()) {
        int place = 0;
        for (const Rule& rule : plan.data.rule)
            if (const Counted counted = countedBy(rule, plan.file["rule"][place++]); counted.goal)
                counters.insert({counted.goal, {&plan, rule.index, counted.subject}});
    }
    return counters;
}
}  // namespace

void countDeed(const Activity& act, const Deed& deed) {
    static const std::multimap<int64_t, Counter> counters = allCounters();
    for (auto [at, end] = counters.equal_range(deed.goal); at != end; ++at) {
        const auto& [plan, index, subject] = at->second;
        if (plan == &act.plan && (!subject || subject == deed.subject) && act.session.now() < act.end)
            act.step(index).progress += deed.goal == Recharged ? deed.count / EXPERIENCE_PER_YUAN : deed.count;
    }
}

int64_t usualProgress(const Activity& act, const Rule& rule) {
    const player::Player& player = act.session.role->player;
    const ActivityRun& run = act.run();
    switch (rule.ruletype) {
        case GIFT_1002:
            return run.logins;
        case RULE_1024:
            return run.claims;
        case STAGE_4001:
            return progressOf(*act.session.role, ClearStage);
        case LEVEL_4004:
            return player.lv;
        case VIP_4012:
            return g_getPlayerVipLevel(player.vipexp);
    }
    const auto step = run.steps.find(rule.index);
    return step == run.steps.end() ? 0 : step->second.progress;
}
}  // namespace practice
