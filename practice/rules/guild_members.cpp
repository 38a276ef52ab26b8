// A guild's members and their posts, the decisions of officers, and the actions of computer members.
#include "frame/week.h"
#include "practice/rules.h"
#include "practice/rules/guild.h"
#include "practice/rules/vip.h"
#include "tables/global_value.h"
#include "tables/guild.h"

using namespace faction;

namespace practice {
static constexpr int64_t ERR_NO_APPLICATION = 1038, ERR_NO_MEMBER = 1039, ERR_VICES_FULL = 3307,
                         ERR_LEADER_PRESENT = 3308;
static constexpr int64_t BADGES = 16, ENOUGH_MEMBERS = 10;
static constexpr int64_t TO_SUCCESSOR = 4;  // in a request, in place of a post: hands over the leadership

static Guild& guildWithRight(Session& session, int64_t TAB_GuildAuthority::*right) {
    Guild& guild = ownGuild(session);
    require((*g_tab<TAB_GuildAuthority>(session.role->player.authority)).*right, ERR_NO_RIGHT);
    return guild;
}

static Member& subordinate(Session& session, int64_t playerid) {
    Member* const member = ownGuild(session).member(playerid);
    require(member, ERR_NO_MEMBER);
    require(member->authority < session.role->player.authority, ERR_NO_RIGHT);
    return *member;
}

static bool hasRoom(const Guild& guild) {
    return int64_t(guild.members.size()) < g_tab<TAB_Guild>(guild.record.lv)->MemberLimit;
}

static Member current(Session& session, Member member) {
    const Person who = person(session, member.playerid);
    member.name = who.name;
    member.lv = who.lv;
    member.battle_power = who.power;
    member.configid = who.head;
    member.headframe = who.frame;
    if (const int64_t left = guildOf(session).leaderLeft; left && member.authority == LEADER) member.off_time = left;
    if (!who.computer) member.activelv = activityLevel(session);
    return member;
}

static void handOver(Session& session, int64_t successor) {
    guildOf(session).leaderLeft = guildOf(session).record.impeach_time = 0;
    setPost(session, guildRecord(session).chairmanid, MEMBER);
    setPost(session, successor, LEADER);
    addGuildLog(session, LOG_MEMBERS, person(session, successor).name + "成为了新的会长");
    pushGuild(session);
}

// Lets a computer player without a guild apply, if he meets the conditions. If no approval is needed, he joins.
static void knock(Session& session, int64_t time) {
    constexpr size_t MOST_WAITING = 5;
    Guild& guild = guildOf(session);
    if (session.role->player.authority < VICE_LEADER || guild.requests.size() >= MOST_WAITING || !hasRoom(guild))
        return;
    std::vector<const Person*> free;
    for (const Person& who : people(session.serverid)) {
        const auto his = [&](const Request& request) { return request.applyerid == who.id; };
        const bool known = guild.member(who.id) || std::any_of(guild.requests.begin(), guild.requests.end(), his);
        if (!who.guild && !known && who.lv >= guild.record.needlv && who.power >= guild.record.needpower)
            free.push_back(&who);
    }
    if (free.empty()) return;
    const Person& who = *free[size_t(time / MINUTE * 7) % free.size()];
    if (!guild.record.verify) return addMember(session, who, time);
    guild.requests.push_back({.id = session.role->nextId++,
                              .applyerid = who.id,
                              .name = who.name,
                              .lv = who.lv,
                              .configid = who.head,
                              .headframe = who.frame,
                              .power = who.power});
    session.push(MSG_FACTION_CREATE_REQUEST_RESP{.request = guild.requests.back()});
}

// The actions of one computer member: he donates once a day, grabs his shares of envelopes, and sometimes sends one.
static void takeTurn(Session& session, int64_t turn, int64_t time) {
    Guild& guild = guildOf(session);
    const int64_t size = int64_t(guild.members.size()), place = turn % size;
    Member& member = guild.members[size_t(place)];
    if (member.playerid == session.role->player.id || guild.hasGone(member)) return;
    if (!member.todaydonate && time >= dayStart(session.now())) donate(session, member, 1 + turn % 3, time);
    for (Envelope& envelope : guild.envelopes)
        if ((turn / size + place + envelope.id) % 2) grabShare(session, envelope, member, time);
    const auto kinds = g_tabSrc<TAB_GuildRedEnvelope>(
        [](const TAB_GuildRedEnvelope& kind) { return kind.Value < 100; });  // in yuan: only players send dearer ones
    const bool due = guild.envelopes.empty() || time >= guild.envelopes.back().create_time + 3 * HOUR;
    if (due && kinds.size())
        sendEnvelope(session, member.playerid, kinds[size_t(time / (3 * HOUR)) % kinds.size()]->id, time);
}

Member* Guild::member(int64_t playerid) {
    for (Member& one : members)
        if (one.playerid == playerid) return &one;
    return nullptr;
}

std::vector<Member> guildMembers(Session& session) {
    std::vector<Member> all;
    for (const Member& member : guildOf(session).members) all.push_back(current(session, member));
    return all;
}

void pushMember(Session& session, int64_t playerid) {
    session.push(MSG_FACTION_UPDATE_MEMBER_RESP{.member = current(session, *guildOf(session).member(playerid))});
}

void addMember(Session& session, const Person& who, int64_t time) {
    std::vector<Member>& members = guildOf(session).members;
    members.push_back({.playerid = who.id, .authority = MEMBER});
    addGuildLog(session, LOG_MEMBERS, who.name + "加入了公会", time);
    session.push(MSG_FACTION_CREATE_MEMBER_RESP{.member = current(session, members.back())});
}

void setPost(Session& session, int64_t playerid, int64_t post) {
    guildOf(session).member(playerid)->authority = post;
    if (playerid == session.role->player.id) session.role->player.authority = post;
    pushMember(session, playerid);
}

void letMembersAct(Session& session) {
    constexpr int64_t TURN = 20 * MINUTE;
    Guild& guild = guildOf(session);
    if (!guild.record.id || session.now() < guild.livedUntil + TURN) return;
    guild.livedUntil = std::max(guild.livedUntil, session.now() - DAY);
    while (guild.livedUntil + TURN <= session.now()) {
        guild.livedUntil += TURN;
        takeTurn(session, guild.livedUntil / TURN, guild.livedUntil);
        if (guild.record.verify || int64_t(guild.members.size()) < ENOUGH_MEMBERS) knock(session, guild.livedUntil);
    }
    pushGuild(session);
}

static const On live(Tick, [](Session& session) {
    if (!session.role->player.factionid) return;
    letMembersAct(session);
    const int64_t impeached = guildOf(session).record.impeach_time;
    if (impeached && session.now() >= impeached + DAY) handOver(session, session.role->player.id);
});

static const Handler members([](Session& session, const MSG_FACTION_MEMBER_REQ&, MSG_FACTION_MEMBER_RESP& answer) {
    ownGuild(session);
    answer.member = guildMembers(session);
});
static const Handler applications([](Session& session, const MSG_FACTION_REQUEST_LIST_REQ&,
                                     MSG_FACTION_REQUEST_LIST_RESP& answer) {
    const Guild& guild = ownGuild(session);
    if (g_tab<TAB_GuildAuthority>(session.role->player.authority)->Apply) answer.request = guild.requests;
});
static const Handler decide([](Session& session, const MSG_FACTION_DONE_REQ& request, MSG_FACTION_DONE_RESP&) {
    Guild& guild = guildWithRight(session, &TAB_GuildAuthority::Apply);
    MSG_FACTION_DELETE_REQUEST_RESP decided;
    for (const int64_t id : request.requestid) {
        const auto named = [id](const Request& one) { return one.id == id; };
        const auto found = std::find_if(guild.requests.begin(), guild.requests.end(), named);
        require(found != guild.requests.end(), ERR_NO_APPLICATION);
        if (request.agree && !hasRoom(guild)) break;
        if (request.agree) addMember(session, person(session, found->applyerid), session.now());
        guild.requests.erase(found);
        decided.requestid.push_back(id);
    }
    require(!decided.requestid.empty(), ERR_GUILD_FULL);
    session.push(decided);
    pushGuild(session);
});
static const Handler appoint([](Session& session, const MSG_FACTION_AUTHORITY_REQ& request,
                                MSG_FACTION_AUTHORITY_RESP&) {
    require(request.authority >= MEMBER && request.authority <= TO_SUCCESSOR);
    const bool lead = request.authority >= LEADER;
    const Guild& guild = guildWithRight(
        session, lead ? &TAB_GuildAuthority::Appoint_chairman : &TAB_GuildAuthority::Appoint_vicechairman);
    subordinate(session, request.playerid);
    if (lead) return handOver(session, request.playerid);
    setPost(session, request.playerid, request.authority);
    const auto isVice = [](const Member& one) { return one.authority == VICE_LEADER; };
    const int64_t vices = std::count_if(guild.members.begin(), guild.members.end(), isVice);
    require(vices <= g_tab<TAB_Guild>(guild.record.lv)->ViceChairman, ERR_VICES_FULL);
});
static const Handler expel([](Session& session, const MSG_FACTION_CLICK_REQ& request) {
    Guild& guild = guildWithRight(session, &TAB_GuildAuthority::Click);
    require(!isWarDay(session), ERR_WAR_DAY);
    guild.members.erase(guild.members.begin() + (&subordinate(session, request.playerid) - guild.members.data()));
    addGuildLog(session, LOG_MEMBERS, person(session, request.playerid).name + "被移出了公会");
    session.push(MSG_FACTION_DELETE_MEMBER_RESP{.memberid = request.playerid});
    pushGuild(session);
});
static const Handler impeach([](Session& session, const MSG_FACTION_IMPEACH_REQ&, MSG_FACTION_IMPEACH_RESP&) {
    Guild& guild = ownGuild(session);
    const int64_t days = globalValue(session.role->player.authority == VICE_LEADER ? VICE_IMPEACHES_AFTER_DAYS
                                                                                   : MEMBER_IMPEACHES_AFTER_DAYS);
    require(guild.leaderLeft && session.now() >= guild.leaderLeft + days * DAY, ERR_LEADER_PRESENT);
    require(!guild.record.impeach_time);
    session.pay({{DIAMONDS, globalValue(IMPEACHMENT_PRICE)}});
    guild.record.impeach_time = session.now();
    addGuildLog(session, LOG_MEMBERS, session.role->player.name + "发起了对会长的弹劾");
    pushGuild(session);
});

static const Handler conditions([](Session& session, const MSG_FACTION_CONDITION_REQ& request,
                                   MSG_FACTION_CONDITION_RESP&) {
    Faction& record = guildWithRight(session, &TAB_GuildAuthority::Condition).record;
    require(request.lv >= 0 && request.power >= 0);
    record.needlv = request.lv;
    record.needpower = request.power;
    record.verify = request.verify != 0;
    if (record.verify) knock(session, session.now());
    pushGuild(session);
});
static const Handler notice([](Session& session, const MSG_FACTION_NOTICE_REQ& request, MSG_FACTION_NOTICE_RESP&) {
    guildWithRight(session, &TAB_GuildAuthority::Notice).record.notice = request.notice;
    require(vipLevel(session) >= globalValue(GUILD_DECLARATION_VIP), ERR_NO_RIGHT);
    pushGuild(session);
});
static const Handler badge([](Session& session, const MSG_FACTION_ICON_REQ& request) {
    require(request.icon >= 0 && request.icon < BADGES);
    guildWithRight(session, &TAB_GuildAuthority::Name).record.icon = request.icon;
    pushGuild(session);
});
}  // namespace practice
