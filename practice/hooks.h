#pragma once
#include <functional>
#include <vector>

namespace practice {
struct Session;

// A function that the practice game calls at a certain event. Declaring a Hook registers it. Hooks run in the order of
// their files' names, and within a file from top to bottom.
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

// If a hook of NewWeek, NewDay or Tick refuses, only this hook ends. What it has changed until then is kept.
enum Event {
    NewRole,  // a role was created and has its first heroes and items; NewWeek and NewDay follow
    Veteran,  // after those, if the role begins as the veteran: it has his level, stage, heroes and items
    NewWeek,  // the role's first login or request in a week, before NewDay; only once after several weeks
    NewDay,   // the role's first login or request in a day; only once after several days
    Enter,    // the client enters the scene; the answer with the player record is written afterwards
    Tick,     // once a second while the client is in the scene, and before the first request of a second
    Changed,  // after a request or an event that has changed the role or counted a deed: push progress here
};

//     static const On refill(NewDay, [](Session& session) { tower(session).attempts = 3; });
struct On {
    On(Event, std::function<void(Session&)>);
    static void run(Event, Session&);
};
}  // namespace practice
