#include "app/activity/recharge/fund.h"

#include <algorithm>

#include "cache/ActivityCache.h"

Fund::Fund(const ActivityPtr& record) {
    if (!record) return;
    for (const Rule& rule : record->rule) {
        if (isFundStep(rule)) steps.push_back(rule);
        if (rule.ruletype == RULE_1035) purchase = rule;
        if (rule.ruletype == POINTS_9020) points = rule;
    }
}

bool Fund::waits(const Rule& step) const {
    return reached(step) && (step.rewardstatus == 0 || (bought() && step.rewardstatus < BOTH_TAKEN));
}

int64_t Fund::missingPoints() const {
    for (const Rule& step : steps)
        if (!reached(step)) return conditionOf(step) - step.progress;
    return 0;
}

std::vector<item::Award> Fund::fundLine(bool reachedOnly) const {
    std::vector<item::Award> line;
    for (const Rule& step : steps) {
        if (reachedOnly && !reached(step)) continue;
        for (const item::Award& award : awardsOf(step.cost)) {
            const auto same = std::find_if(line.begin(), line.end(),
                                           [&](const item::Award& known) { return known.configid == award.configid; });
            if (same == line.end())
                line.push_back(award);
            else
                same->count += award.count;
        }
    }
    return line;
}

std::vector<const TAB_ActivityDescribe*> openPhases(const ActivityRecord& phase) {
    const auto own = ActivityState::getActivityDesp(phase.activityid, phase.picture);
    std::vector<const TAB_ActivityDescribe*> phases;
    for (const TAB_ActivityDescribe& row : g_tabSrc<TAB_ActivityDescribe>()) {
        if (!own || row.Difference != own->Difference || row.s_activity != own->s_activity) continue;
        const ActivityPtr record = ActivityCache->getGmdataByPicidAndActid(row.Activityid, row.Photoid);
        if (!record) break;
        phases.push_back(&row);
        const Fund fund(record);
        if (std::any_of(fund.steps.begin(), fund.steps.end(),
                        [](const Rule& step) { return step.progress <= conditionOf(step); }))
            break;
    }
    return phases;
}

bool phaseBeforeIsBought(const ActivityRecord& phase) {
    ActivityPtr before;
    for (const auto& [gmid, other] : ActivityCache->datacaches)
        if (other->activityname == phase.activityname && other->picture < phase.picture &&
            (!before || other->picture > before->picture))
            before = other;
    return !before || Fund(before).bought();
}
