#pragma once
#include <functional>
#include <vector>

#include "practice/rules.h"

namespace practice {

// A task as it stands for a role now.
struct Task {
    int64_t configid = 0, progress = 0;
    bool complete = false;
    int64_t dropid = 0;       // what its claim gives
    int64_t openAtLevel = 0;  // below it the claim is refused
};
// The tasks of one `datatype` of the mission messages. Listing them, pushing their progress and paying each claim once
// is done for the feature:
//     static const TaskList help(7, [](Session& session) { return std::vector<Task>{…}; });
// `claimed` runs after a task has been paid.
struct TaskList {
    TaskList(int64_t datatype, std::function<std::vector<Task>(Session&)> tasks,
             std::function<void(Session&, int64_t configid)> claimed = nullptr);
};
std::set<int64_t>& claimedTasks(Session&, int64_t datatype);  // by row
}  // namespace practice
