#include "practice/calendar.h"

#include <algorithm>
#include <cstdio>

#include "frame/time.h"
#include "practice/veteran.h"
#include "tables/lineup.h"

namespace practice {

static const Shared<int64_t> opening("opened");

int64_t serverOpened(World& world, int64_t serverid) {
    int64_t& opened = opening(world, serverid);
    if (!opened) opened = world.now() - 2 * DAY;
    return opened;
}

int64_t serverDay(World& world, int64_t serverid) {
    return std::max<int64_t>(daysBetween(serverOpened(world, serverid), world.now()), 0) + 1;
}

int64_t worldLevel(World& world, int64_t serverid) {
    return std::min<int64_t>(4 + 2 * serverDay(world, serverid), 200);
}

void ageServer(Session& session, int days) {
    while (serverDay(session.world, session.serverid) < days)
        opening(session) = dayStart(opening(session), -SEASON_DAYS) + 10 * HOUR;
}

Season seasonOf(World& world, int64_t serverid) {
    const int64_t first = timeInWeek(serverOpened(world, serverid), 0);
    const int days = int(std::max<int64_t>(daysBetween(first, world.now()), 0)), over = days / SEASON_DAYS;
    return {over + 1, days % SEASON_DAYS + 1, dayStart(first, over * SEASON_DAYS),
            dayStart(first, (over + 1) * SEASON_DAYS)};
}

int64_t nextSeasonDay(World& world, int day) {
    const int64_t now = world.now(), days = (day - seasonOf(world, 1).day + SEASON_DAYS) % SEASON_DAYS;
    return timeInWeek(now, weekSecond(now) + days * DAY);
}

std::optional<int64_t> nextTime(std::string_view when, int64_t now) {
    static constexpr std::string_view NAMES[] = {"mon", "tue", "wed", "thu", "fri", "sat", "sun"};
    const auto named = std::find(std::begin(NAMES), std::end(NAMES), when.substr(0, when.find(' ')));
    const bool weekly = named != std::end(NAMES);
    const std::string clock(!weekly ? when : when.size() > 3 ? when.substr(4) : "0:00");
    unsigned hour, minute;
    char more;
    if (sscanf(clock.c_str(), "%2u:%2u%c", &hour, &minute, &more) != 2 || hour > 23 || minute > 59) return {};
    const int day = weekly ? int(named - NAMES) + 1 : g_FormatUnixTime2Date(now).weekday;
    const int second = weekSecond(day, int(hour), int(minute));
    return timeInWeek(now, second >= weekSecond(now) ? second : second + (weekly ? WEEK : DAY));
}

static void showServer(Session& session) {
    session.role->player.open_time = serverOpened(session.world, session.serverid);
    session.role->player.worldlv = worldLevel(session.world, session.serverid);
}

void followCalendar(Session& session) {
    Role& role = *session.role;
    const int64_t now = session.now(), last = role.lastDay;
    showServer(session);
    if (last && daysBetween(last, now) <= 0) return;  // the same day, or the clock was set back
    role.lastDay = now;
    role.days++;
    role.today.clear();
    role.newDay = last != 0;
    role.changed();
    if (last < timeInWeek(now, 0)) On::run(NewWeek, session);
    On::run(NewDay, session);
    if (session.inScene) role.did(Login);
}

void beginRole(Session& session) {
    Role& role = *session.role;
    showServer(session);
    if (const auto& heroes = role.heroes; heroes.size() >= 5)  // two in front, three behind
        role.setLineup({.lineuptype = MAIN_LINEUP,
                        .formationid = 1,
                        .heroid = {0, heroes[0].id, 0, heroes[1].id, 0, heroes[2].id, heroes[3].id, 0, heroes[4].id}});
    On::run(NewRole, session);
    if (session.world.options.veteran) makeVeteran(session);
    followCalendar(session);
    if (session.world.options.veteran) On::run(Veteran, session);
}
}  // namespace practice
