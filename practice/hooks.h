#pragma once
#include <functional>
#include <vector>

namespace practice {
struct Session;

// A function that the practice game calls, registered by being declared. Those of one file run in their order, the
// files by their names.
template <class... Arguments>
class Hook {
public:
    using Run = std::function<void(Arguments...)>;
    explicit Hook(Run run) { all().push_back(std::move(run)); }
    static void run(Arguments... arguments) {
        for (const Run& one : all()) one(arguments...);
    }

private:
    static std::vector<Run>& all() {
        static std::vector<Run> hooks;
        return hooks;
    }
};

enum Event {
    NewRole,  // it has its first heroes and items; NewWeek and NewDay follow
    Veteran,  // after those, for a role that begins as the veteran: it has its level, stage, heroes and items
    NewWeek,  // the first time that the role is seen in a week, before that day's NewDay; once however many have passed
    NewDay,   // the same of days
    Enter,    // the client enters the scene, before the player record is read for the answer
    Tick,     // once a second while the client is in the scene, and before the first request of a second
    Changed,  // after a request or an event that has changed the role or counted a deed: the time to push progress
};
//     static const On refill(NewDay, [](Session& session) { tower(session).attempts = 3; });
struct On {
    On(Event, std::function<void(Session&)>);
    static void run(Event, Session&);
};
}  // namespace practice
