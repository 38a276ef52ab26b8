#include "app/guild/member_list.h"

#include <algorithm>

#include "frame/durations.h"
#include "frame/texts.h"
#include "tables/global_value.h"

using faction::Member;

std::vector<Member> listedMembers(const MyGuild& guild, int64_t playerid) {
    const auto order = [&](const Member& one) {
        const bool impeached = one.off_time && one.authority == GuildLeader && guild.impeach_time > 0;
        const int group = one.playerid == playerid ? 0 : impeached ? 1 : !one.off_time ? 2 : 3;
        return std::pair(group, -one.authority);
    };
    std::vector<Member> all = guild.member.value_or(std::vector<Member>());
    std::stable_sort(all.begin(), all.end(), [&](const Member& a, const Member& b) { return order(a) < order(b); });
    return all;
}

static std::string untilImpeached(int64_t left) {
    if (left < HOUR) return Words{std::max<int64_t>(left, 0) / MINUTE, g_getStrById(1802 /*分钟后弹劾生效*/)}.text;
    const std::string days = left >= DAY ? Words{left / DAY, g_getStrById(403 /*天*/)}.text : "";
    return Words{days, left % DAY / HOUR, g_getStrById(1801 /*小时后弹劾生效*/)}.text;
}

std::optional<LeaderNote> leaderNote(const MyGuild& guild, const Member& member, int64_t now) {
    if (member.authority != GuildLeader || !member.off_time || guild.authority == GuildLeader) return {};
    if (guild.impeach_time > 0) return LeaderNote{untilImpeached(guild.impeach_time + DAY - now)};
    const int64_t left =
        member.off_time +
        DAY * globalValue(guild.authority == GuildVice ? VICE_IMPEACHES_AFTER_DAYS : MEMBER_IMPEACHES_AFTER_DAYS) - now;
    if (left >= DAY) return {};
    if (left >= HOUR) return LeaderNote{Words{left / HOUR, g_getStrById(1799 /*小时后可弹劾*/)}.text};
    if (left > 0) return LeaderNote{Words{left / MINUTE, g_getStrById(1800 /*分钟后可弹劾*/)}.text};
    return LeaderNote{.canImpeach = true};
}
