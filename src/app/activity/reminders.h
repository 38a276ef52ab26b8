#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// Contests of which the city reminds the player while they are live. The values are rows of TAB_MainReminder.
enum Reminder : int64_t { Tournament = 5001, TeamLeague = 7001, WeeklyContest = 11001, SupremeFinal = 13003 };

// What the state modules know about these contests; 0: not known yet.
struct ContestStates {
    int64_t starTime = 0;                               // the midnight with which the tournament's week began
    int64_t stage = 0, enrolled = 0, opp_serverid = 0;  // of the weekly contest
    int64_t openday = 0, finalStart = 0;                // of the supreme competition
};

ContestStates contestStates();
std::vector<int64_t> liveReminders(const ContestStates&);  // for this player, now

struct ReminderTime {
    std::string state, left;
};

std::optional<ReminderTime> reminderTime(int64_t reminder, const ContestStates&);  // empty if it has no time to show
int64_t todayAt(int hour, int minute = 0, int second = 0);                         // by the server's clock
