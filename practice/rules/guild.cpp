// Finding, joining, founding and leaving a guild.
#include "practice/rules/guild.h"

#include "frame/texts.h"
#include "frame/time.h"
#include "practice/rules.h"
#include "practice/rules/mail.h"
#include "practice/rules/rankings.h"
#include "practice/rules/vip.h"
#include "tables/global_value.h"
#include "tables/guild.h"

using namespace faction;

namespace practice {
namespace {
constexpr int64_t ERR_NO_SUCH_GUILD = 1031, ERR_TOO_MANY_APPLICATIONS = 1033, ERR_IN_GUILD = 1035,
                  ERR_LEADER_STAYS = 1036, ERR_JUST_LEFT = 3302, ERR_GUILD_NAME_TAKEN = 3303, ERR_CONDITIONS = 3304,
                  ERR_NONE_OPEN = 3306;
constexpr int64_t OF_GUILDS = 16, APPROVAL_TAKES = 30 * MINUTE, FOUNDED_IDS = 1'000'000;

struct Seeker {
    std::map<int64_t, int64_t> applied;  // time of the application, by guild
    int64_t exits = 0;
    KEEP(applied, exits)
};

const Kept<Guild> guilds("guild");
const Kept<Seeker> seeker("guildSeeker");

// Every second computer guild approves its members. The leader of guild 3 has gone. Guild 6 only takes strong members.
Faction recordOf(const Session& session, const ComputerGuild& guild) {
    static constexpr const char* NOTICES[] = {"灯亮着，门就开着。每天记得建设！", "三更天也有人在，欢迎活跃的你。",
                                              "副本一起打，红包一起抢。"};
    const int64_t number = guild.id % 100;
    const Person leader = person(session, guild.members.at(0));
    return {.id = guild.id,
            .name = guild.name,
            .lv = guild.lv,
            .exp = g_tab<TAB_Guild>(guild.lv)->Exp / 3,
            .power = guild.power,
            .icon = guild.icon,
            .notice = NOTICES[number % 3],
            .needlv = number == 6 ? 60 : number % 4 * 5,
            .needpower = number == 6 ? 200000 : 0,
            .verify = number % 2 == 0,
            .max_member = g_tab<TAB_Guild>(guild.lv)->MemberLimit,
            .curr_member = int64_t(guild.members.size()),
            .chairmanid = leader.id,
            .chairmanname = leader.name,
            .enliven = guild.lv * 900};
}

std::vector<Faction> allGuilds(Session& session) {
    std::vector<Faction> all;
    if (guilds(session).record.id) all.push_back(guildRecord(session));
    for (const ComputerGuild& guild : computerGuilds(session.serverid))
        if (guild.id != guilds(session).record.id && !guild.members.empty()) all.push_back(recordOf(session, guild));
    return all;
}

std::vector<Faction> guildsByPower(Session& session) {
    std::vector<Faction> all = allGuilds(session);
    std::stable_sort(all.begin(), all.end(), [](const Faction& a, const Faction& b) { return a.power > b.power; });
    return all;
}

bool meetsConditions(const Session& session, const Faction& guild) {
    return session.role->player.lv >= guild.needlv && session.role->player.fightpower >= guild.needpower;
}

void requireFree(const Session& session) {
    const player::Player& player = session.role->player;
    require(!player.factionid, ERR_IN_GUILD);
    require(!player.exit_faction_time || session.now() >= player.exit_faction_time + globalValue(GUILD_REJOIN_SECONDS),
            ERR_JUST_LEFT);
}

void requireNewName(Session& session, const std::string& name) {
    require(!name.empty() && g_strRellen(name) <= 2 * globalValue(LONGEST_GUILD_NAME) && !filter_spec_chars(name));
    for (const Faction& guild : allGuilds(session)) require(guild.name != name, ERR_GUILD_NAME_TAKEN);
}

// Lets the role join the guild that was just stored for it. Its members have already been active for some hours.
void enter(Session& session, Post post) {
    Guild& guild = guilds(session);
    session.role->player.factionid = guild.record.id;
    guild.livedUntil = session.now() - (guild.members.empty() ? HOUR : 4 * HOUR);
    const size_t told = session.out.size();  // pushes from here on are dropped: the client requests all later
    addMember(session, self(session), session.now());
    setPost(session, session.role->player.id, post);
    letMembersAct(session);
    session.out.resize(told);
    seeker(session).applied.clear();
    session.role->did(JoinGuild);
    OnGuildChange::run(session);
}
}  // namespace

Guild& guildOf(Session& session) { return guilds(session); }

Guild& ownGuild(Session& session) {
    require(guilds(session).record.id, ERR_NOT_IN_GUILD);
    return guilds(session);
}

Faction guildRecord(Session& session) {
    Faction record = guilds(session).record;
    record.max_member = g_tab<TAB_Guild>(record.lv)->MemberLimit;
    record.curr_member = record.power = 0;
    for (const Member& member : guildMembers(session)) {
        record.curr_member++;
        record.power += member.battle_power;
        if (member.authority == LEADER) {
            record.chairmanid = member.playerid;
            record.chairmanname = member.name;
        }
    }
    return record;
}

void pushGuild(Session& session) { session.push(MSG_FACTION_UPATE_BASE_RESP{.faction = guildRecord(session)}); }

void addGuildLog(Session& session, GuildLogType type, const std::string& text, int64_t time) {
    constexpr size_t KEPT = 60;
    std::vector<Log>& log = guilds(session).log;
    if (log.size() >= KEPT) log.erase(log.begin());
    log.push_back({.log = text, .create_time = time ? time : session.now(), .log_type = type});
}

bool isWarDay(Session& session) {
    const int weekday = g_FormatUnixTime2Date(session.now()).weekday;
    return guilds(session).record.lv >= globalValue(GUILD_WAR_LEVEL) && weekday % 2 == 1 && weekday != 7;
}

void joinGuild(Session& session, int64_t id, Post post) {
    const ComputerGuild chosen = computerGuild(id);
    Guild& guild = guilds(session);
    guild.record = recordOf(session, chosen);
    for (const int64_t playerid : chosen.members) {
        const size_t place = guild.members.size();
        const int64_t seniority = int64_t(chosen.members.size() - place);
        guild.members.push_back({.playerid = playerid,
                                 .authority = place == 0   ? LEADER
                                              : place == 1 ? VICE_LEADER
                                                           : MEMBER,
                                 .enliven = seniority * 130,
                                 .alldonate = seniority * 450,
                                 .activelv = seniority});
    }
    if (id % 100 == 3) guild.leaderLeft = session.now() - 9 * DAY;
    enter(session, post);
}

void leaveGuild(Session& session) {
    guilds(session) = {.stage = guilds(session).stage};  // else he could beat the first bosses again in a new guild
    seeker(session).exits++;
    player::Player& player = session.role->player;
    player.factionid = player.authority = 0;
    if (seeker(session).exits > 1) player.exit_faction_time = session.now();  // no waiting time after the first exit
    OnGuildChange::run(session);
}

static const On veteran(Veteran, [](Session& session) { joinGuild(session, session.serverid * 100 + 1, VICE_LEADER); });
static const On approve(Tick, [](Session& session) {
    for (const auto& [id, time] : seeker(session).applied)
        if (session.now() >= time + APPROVAL_TAKES) return joinGuild(session, id);
});
static const OnGuildName named([](const Session& session, int64_t id, std::string& name) {
    Role* const owner = id > FOUNDED_IDS ? session.world.role(id - FOUNDED_IDS) : session.role;
    if (owner && guilds(*owner).record.id == id) name = guilds(*owner).record.name;
});
// Members get a weekly reward by the rank of their guild.
static const On newWeek(NewWeek, [](Session& session) {
    constexpr int64_t PLACE_MAIL = 2402;
    const int64_t own = guilds(session).record.id;
    if (!own) return;
    int64_t place = 1;
    for (const Faction& guild : guildsByPower(session)) {
        if (guild.id == own) break;
        place++;
    }
    for (const TAB_GuildScore& band : g_tabSrc<TAB_GuildScore>())
        if (band.RankMin <= place && place <= band.RankMax)
            sendMail(session, PLACE_MAIL, {std::to_string(place)}, band.u_Reward.pairs());
});
static const OnRanking ranked([](Session& session, int64_t type, std::optional<std::vector<ranking::Ranker>>& board) {
    if (type != OF_GUILDS) return;
    board.emplace();
    for (const Faction& guild : guildsByPower(session)) {
        auto row = card<ranking::Ranker>(session, person(session, guild.chairmanid));
        row.index = int64_t(board->size()) + 1;
        row.factionid = guild.id;
        row.value = guild.name;
        row.param = guild.lv;
        row.param2 = row.power = guild.power;
        row.params = {guild.max_member, guild.curr_member};
        board->push_back(row);
    }
});

static const Handler list([](Session& session, const MSG_FACTION_LIST_REQ&, MSG_FACTION_LIST_RESP& answer) {
    answer.levelid = guilds(session).stage;
    answer.boxreward = openedBoxes(session);
    answer.exitcount = seeker(session).exits;
    answer.faction = allGuilds(session);
    for (const auto& application : seeker(session).applied) answer.requested.push_back(application.first);
});
static const Handler info([](Session& session, const MSG_FACTION_INFO_REQ&, MSG_FACTION_INFO_RESP& answer) {
    ownGuild(session);
    answer.faction = guildRecord(session);
});
static const Handler readLog([](Session& session, const MSG_FACTION_LOG_REQ&, MSG_FACTION_LOG_RESP& answer) {
    answer.log = ownGuild(session).log;
});

static const Handler apply([](Session& session, const MSG_FACTION_REQUEST_REQ& request,
                              MSG_FACTION_REQUEST_RESP& answer) {
    requireFree(session);
    const ComputerGuild chosen = computerGuild(request.factionid);
    require(chosen.serverid == session.serverid && !chosen.members.empty(), ERR_NO_SUCH_GUILD);
    const Faction guild = recordOf(session, chosen);
    require(meetsConditions(session, guild), ERR_CONDITIONS);
    require(guild.curr_member < guild.max_member, ERR_GUILD_FULL);
    if (!guild.verify) return joinGuild(session, answer.faction = guild.id);
    require(seeker(session).applied.emplace(guild.id, session.now()).second, ERR_APPLIED);
    require(int64_t(seeker(session).applied.size()) <= globalValue(MOST_GUILD_APPLICATIONS), ERR_TOO_MANY_APPLICATIONS);
});
static const Handler joinAny([](Session& session, const MSG_FACTION_AUTO_ENTER_REQ&, MSG_FACTION_AUTO_ENTER_RESP&) {
    requireFree(session);
    for (const Faction& guild : allGuilds(session))
        if (!guild.verify && meetsConditions(session, guild) && guild.curr_member < guild.max_member)
            return joinGuild(session, guild.id);
    refuse(ERR_NONE_OPEN);
});
static const Handler create([](Session& session, const MSG_FACTION_CREATE_REQ& request, MSG_FACTION_CREATE_RESP&) {
    require(!session.role->player.factionid, ERR_IN_GUILD);
    require(vipLevel(session) >= globalValue(GUILD_VIP) && request.needlv >= 0 && request.needpower >= 0);
    requireNewName(session, request.name);
    session.pay({{DIAMONDS, globalValue(GUILD_PRICE)}});
    guilds(session).record = {.id = FOUNDED_IDS + session.role->player.id,
                              .name = request.name,
                              .lv = 1,
                              .notice = request.notice,
                              .needlv = request.needlv,
                              .needpower = request.needpower,
                              .verify = request.verify != 0};
    enter(session, LEADER);
});
static const Handler rename([](Session& session, const MSG_FACTION_NAME_REQ& request, MSG_FACTION_NAME_RESP&) {
    Guild& guild = ownGuild(session);
    require(g_tab<TAB_GuildAuthority>(session.role->player.authority)->Name, ERR_NO_RIGHT);
    requireNewName(session, request.name);
    session.pay({{DIAMONDS, globalValue(GUILD_RENAME_PRICE)}});
    guild.record.name = request.name;
    pushGuild(session);
});

static const Handler quit([](Session& session, const MSG_FACTION_EXIT_REQ&, MSG_FACTION_EXIT_RESP&) {
    ownGuild(session);
    require(session.role->player.authority != LEADER, ERR_LEADER_STAYS);
    require(!isWarDay(session), ERR_WAR_DAY);
    leaveGuild(session);
});
static const Handler dissolve([](Session& session, const MSG_FACTION_DESTORY_REQ&, MSG_FACTION_DESTORY_RESP&) {
    const Guild& guild = ownGuild(session);
    require(g_tab<TAB_GuildAuthority>(session.role->player.authority)->Dissolve, ERR_NO_RIGHT);
    require(guild.record.lv <= globalValue(GUILD_DISSOLVE_MOST_LEVEL) || guild.members.size() == 1);
    require(!isWarDay(session), ERR_WAR_DAY);
    leaveGuild(session);
});
}  // namespace practice
