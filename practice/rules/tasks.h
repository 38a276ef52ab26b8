#pragma once
#include <functional>
#include <vector>

#include "practice/rules.h"

namespace practice {

// The current state of a role's task.
struct Task {
    int64_t configid = 0, progress = 0;
    bool complete = false;
    int64_t dropid = 0;       // the reward
    int64_t openAtLevel = 0;  // the player level that the claim needs
};

// Registers the tasks of one `datatype` of the mission messages. Listing, pushes of progress and claims need no code:
//     static const TaskList help(7, [](Session& session) { return std::vector<Task>{…}; });
// `claimed` runs after a task's reward has been given.
struct TaskList {
    TaskList(int64_t datatype, std::function<std::vector<Task>(Session&)> tasks,
             std::function<void(Session&, int64_t configid)> claimed = nullptr);
};

std::set<int64_t>& claimedTasks(Session&, int64_t datatype);  // their row ids
}  // namespace practice
