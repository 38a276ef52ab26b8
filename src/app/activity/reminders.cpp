#include "app/activity/reminders.h"

#include "cache/ArenaCache.h"
#include "cache/ContestCache.h"
#include "cache/TopCompetitionCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/week.h"
#include "tables/city.h"
#include "tables/competition.h"
#include "tables/global_value.h"
#include "tables/ladder.h"
#include "tables/source.h"

static int64_t weekly(int64_t weekday, int64_t hour, int64_t minute = 0) {
    return weekSecond(int(weekday), int(hour), int(minute));
}

static int64_t fightTimeSec() { return weekly(globalValue(LEAGUE_FIGHT_DAY), globalValue(LEAGUE_FIGHT_HOUR)); }

static int64_t rewardTimeSec() {
    return weekly(globalValue(LEAGUE_SETTLEMENT_DAY), globalValue(LEAGUE_SETTLEMENT_HOUR));
}

static int64_t finalEnd() { return todayAt(20, 35, 59); }

// The midnight at which today's tournament day began. Nothing on other days, and from 22:00 on.
static std::optional<int64_t> tournamentDay(int64_t starTime) {
    for (const int64_t day : {starTime + 2 * DAY, starTime + 5 * DAY})
        if (starTime && g_server_time > day && g_server_time < day + 22 * HOUR) return day;
    return std::nullopt;
}

static bool mayEnter(int64_t source) {
    return g_tab<TAB_Source>(source) && g_player.lv >= g_tab<TAB_Source>(source)->NeedPlayerLv;
}

static bool farEnough(GlobalValue levelValue, GlobalValue dayValue) {
    return g_tab<TAB_GlobleValue>(levelValue) && g_player.lv >= globalValue(levelValue) &&
           g_player.svropenday > globalValue(dayValue);
}

static bool isLive(Reminder reminder, const ContestStates& known) {
    const int64_t second = weekSecond(g_server_time);
    switch (reminder) {
        case Tournament:
            return mayEnter(source::Arena) && tournamentDay(known.starTime);
        case TeamLeague:
            return farEnough(LEAGUE_LEVEL, LEAGUE_AFTER_DAYS) && second >= fightTimeSec() && second < rewardTimeSec();
        case WeeklyContest:
            return farEnough(CONTEST_LEVEL, CONTEST_AFTER_DAYS) &&
                   (known.stage == 2 || ((known.stage == 4 || known.stage == 5) && known.enrolled) ||
                    (known.stage == 6 && known.opp_serverid));
        case SupremeFinal: {
            const auto finals = g_tab<TAB_StageSeason>(4);
            return mayEnter(source::SupremeFinal) && known.openday && known.openday >= finals->StartTime &&
                   known.openday <= finals->FinishTime && g_server_time <= finalEnd();
        }
    }
    return false;
}

static ReminderTime before(int64_t start) {
    return {g_getStrById(245 /*距离开始*/) + "：", g_getLeaveTimeH(start - g_server_time)};
}

static ReminderTime running(int64_t secondsLeft) {
    return {g_getStrById(2206 /*进行中*/), g_getLeaveTimeH(secondsLeft)};
}

int64_t todayAt(int hour, int minute, int second) {
    const Date today = g_FormatUnixTime2Date(g_server_time);
    return g_getAppointTimestamp(second, minute, hour, today.day, today.month, today.year);
}

ContestStates contestStates() {
    return {ArenaCache->starTime,         ContestCache->info.stage,
            ContestCache->info.enrolled,  ContestCache->info.opp_serverid,
            TopCompetitionCache->openday, TopCompetitionCache->final.start_time};
}

std::vector<int64_t> liveReminders(const ContestStates& known) {
    std::vector<int64_t> live;
    for (const Reminder reminder : {Tournament, TeamLeague, SupremeFinal, WeeklyContest})
        if (g_tab<TAB_MainReminder>(reminder) && isLive(reminder, known)) live.push_back(reminder);
    return live;
}

std::optional<ReminderTime> reminderTime(int64_t reminder, const ContestStates& known) {
    const int64_t now = g_server_time;
    if (reminder == TeamLeague) return running(rewardTimeSec() - weekSecond(now));
    if (const auto day = tournamentDay(known.starTime); reminder == Tournament && day) {
        const int64_t start = *day + 21 * HOUR + 5 * MINUTE;
        return now < start ? before(start) : running(*day + 22 * HOUR - now);
    }
    if (reminder == WeeklyContest && g_tab<TAB_UnrealDistance>(known.stage)) {
        const auto next = g_tab<TAB_UnrealDistance>(known.stage + 1);
        const int64_t at = next->StartTime;
        return running((next ? weekly(at / 10000, at / 100 % 100, at % 100) : WEEK) - weekSecond(now));
    }
    if (reminder != SupremeFinal || !known.finalStart) return std::nullopt;
    if (now < known.finalStart) return before(known.finalStart);
    return now <= finalEnd() ? running(finalEnd() - now) : ReminderTime{g_getStrById(1201 /*赛事已结束*/), ""};
}
