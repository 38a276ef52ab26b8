// Reads the files of practice/activities/.
#include <map>
#include <set>
#include <string_view>

#include "frame/settings_file.h"
#include "platform/device/folder.h"
#include "platform/words.h"
#include "practice/activity.h"

namespace practice {
namespace {
// The keys that a file and its rules may have. If an ActivityKind reads a key of its own, add it here.
using Keys = std::set<std::string_view>;
const Keys fileKeys = {"activityid", "activityname", "byDays", "cleared",  "cover",    "daily",
                       "days",       "delayday",     "des",    "effectid", "every",    "first",
                       "grades",     "grand",        "heroes", "inside",   "motto",    "outside",
                       "parameters", "picture",      "points", "prizes",   "products", "race",
                       "rank",       "rule",         "season", "tasks",    "tokens",   "weekday"};
const Keys ruleKeys = {"award",      "condition", "cost",  "daily",   "describe", "goal",  "index", "price",
                       "rewardpool", "ruletype",  "subid", "subject", "text",     "title", "worth"};
const Keys productKeys = {"award", "id", "price", "title", "week"};
const Keys taskKeys = {"award", "count", "des", "tasktype"};

void checkKeys(const SettingsFile& settings) {
    const auto check = [&](const Value& record, const Keys& known, std::string_view list) {
        for (const Value::Field& given : record.fields())
            if (!known.count(given.name))
                settings.complain({list.empty() ? given.name : list, given.name}, {"no key is called ", given.name});
    };
    check(settings.content, fileKeys, "");
    for (const auto& [list, known] : {std::pair("rule", &ruleKeys), std::pair("rank", &ruleKeys),
                                      std::pair("products", &productKeys), std::pair("tasks", &taskKeys)})
        for (const Value& one : settings.content[list].items()) check(one, *known, list);
}

std::vector<int64_t> numbersOf(const Value& list) {
    std::vector<int64_t> numbers;
    for (const Value& one : list.items()) numbers.push_back(one.toInt());
    return numbers;
}

std::vector<activity::ActivityReward> linesOf(const Value& pairs) {
    std::vector<activity::ActivityReward> lines;
    for (const Value& pair : pairs.items()) lines.push_back({.configid = pair[0].toInt(), .count = pair[1].toInt()});
    return lines;
}

std::vector<Rule> rulesOf(const Value& list) {
    std::vector<Rule> rules;
    for (const Value& given : list.items()) {
        Rule rule{.ruletype = given["ruletype"].toInt(),
                  .condition = numbersOf(given["condition"]),
                  .subid = given["subid"].toInt(),
                  .index = given["index"].toInt(int64_t(rules.size()) + 1),
                  .describe = given["describe"].toText(),
                  .award = linesOf(given["award"]),
                  .cost = linesOf(given["cost"])};
        for (const Value& pool : given["rewardpool"].items()) rule.rewardpool.push_back({.award = linesOf(pool)});
        rules.push_back(std::move(rule));
    }
    return rules;
}

std::vector<ActivityPlan> readPlans() {
    std::vector<ActivityPlan> plans;
    std::map<int64_t, std::string> files;  // by the activity's gmid
    for (const std::string& path : filesIn("practice/activities", ".json")) {
        const SettingsFile settings(path);
        const Value& file = settings.content;
        ActivityPlan plan{{.activityid = file["activityid"].toInt(),
                           .activityname = file["activityname"].toText(),
                           .des = file["des"].toText(),
                           .activitytype = file["days"].toInt() ? 0 : 1,
                           .outside = file["outside"].toInt(),
                           .inside = file["inside"].toInt(),
                           .picture = file["picture"].toInt(1),
                           .delayday = file["delayday"].toInt(),
                           .rule = rulesOf(file["rule"]),
                           .rank = rulesOf(file["rank"]),
                           .parameters = numbersOf(file["parameters"]),
                           .cover = file["cover"].toInt()},
                          file};
        plan.data.gmid = plan.data.activityid * 100 + plan.data.picture;
        if (!file) continue;
        checkKeys(settings);
        if (plan.data.activityid <= 0) {
            settings.complain({"activityid"}, "no activity without an activityid");
        } else if (const auto [first, isNew] = files.emplace(plan.data.gmid, path); !isNew) {
            settings.complain({"activityid"}, {first->second, " has this activityid and picture, too"});
        } else {
            plans.push_back(std::move(plan));
        }
    }
    return plans;
}

std::vector<ActivityKind>& kinds() {
    static std::vector<ActivityKind> all;
    return all;
}
}  // namespace

const std::vector<ActivityPlan>& activityPlans() {
    static const std::vector<ActivityPlan> plans = readPlans();
    return plans;
}

OwnActivity::OwnActivity(ActivityKind kind) { kinds().push_back(std::move(kind)); }

const ActivityKind& kindOf(const ActivityPlan& plan) {
    static const ActivityKind usual;
    for (const ActivityKind& kind : kinds())
        if (kind.activityid == plan.data.activityid) return kind;
    return usual;
}

Amounts amountsOf(const std::vector<activity::ActivityReward>& lines) {
    Amounts amounts;
    for (const activity::ActivityReward& line : lines) amounts.push_back({line.configid, line.count});
    return amounts;
}
}  // namespace practice
