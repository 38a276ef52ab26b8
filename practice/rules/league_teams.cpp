// Teams of the league: how to found, join and lead one. All other members are computer players. They answer after a few
// seconds. A computer captain fills his team and signs it up; the rest is left to the role.
#include "cache/TeamCache.h"
#include "frame/texts.h"
#include "practice/rules.h"
#include "practice/rules/friends.h"
#include "practice/rules/gear.h"
#include "practice/rules/guild.h"
#include "practice/rules/league.h"
#include "tables/global_value.h"
#include "tables/lineup.h"
#include "tables/text.h"

namespace practice {
namespace {
using league::TEAM_SIZE;

constexpr int64_t FOUNDED_TEAM = 1, FIRST_OPEN_TEAM = 101, OPEN_TEAMS = 10, INVITING_TEAMS = 2;
constexpr int64_t ANSWER_SECONDS = 5, SIGN_UP_SECONDS = 60;

struct Search {
    std::map<int64_t, int64_t> applied, invited;  // time of the answer: by team; by player
    std::set<int64_t> answered;                   // teams whose invitation the role has answered this week
    std::vector<int64_t> applicants;              // an application has the same id as its player
    std::set<int64_t> formerMates;
    int64_t nextApplicants = 0, signUpAt = 0, draw = 0;
    KEEP(applied, invited, answered, applicants, formerMates, nextApplicants, signUpAt, draw)
};

const Kept<LeagueTeam> kept("league team");
const Kept<Search> search("league search");

int64_t ownId(const Session& session) { return session.role->player.id; }
bool holds(const std::vector<int64_t>& ids, int64_t id) { return std::count(ids.begin(), ids.end(), id) > 0; }

bool drop(std::vector<int64_t>& ids, int64_t id) {
    const bool held = holds(ids, id);
    ids.erase(std::remove(ids.begin(), ids.end(), id), ids.end());
    return held;
}

bool isFormingTime(const Session& session) {
    const league::Period period = league::periodAt(session.now());
    return period == league::Forming || period == league::Challenge;
}

void requireMayJoin(Session& session) {
    require(session.role->player.lv >= globalValue(LEAGUE_LEVEL), ERR_LEVEL);
    require(isFormingTime(session), ERR_LEAGUE_RESTS);
    require(!kept(session).record.id, ERR_IN_TEAM);
}

LeagueTeam& captained(Session& session) {
    require(ledLeagueTeam(session).record.championid == ownId(session), ERR_NOT_CAPTAIN);
    return kept(session);
}

void requireName(const std::string& name) {
    constexpr int64_t LONGEST = 8;
    require(!name.empty() && g_strRellen(name) <= LONGEST && g_checkDesIsOk(name) && !filter_spec_chars(name),
            ERR_TEAM_NAME);
}

// Handles a request that has no answer. After a success the client gets the team's record, after a refusal a notice.
// Here a refusal undoes nothing, so `change` must check everything before it changes anything.
template <class Request>
Handler changeOfTeam(void (*change)(Session&, const Request&)) {
    return Handler([change](Session& session, const Request& request) {
        try {
            change(session, request);
            pushLeagueTeam(session);
        } catch (const Refused& refused) {
            const std::string words(g_tab<TAB_Error>(refused.code)->s_ErrorInformation);
            session.push(player::MSG_PLAYER_NOTICE_RESP{.notice = words});
        }
    });
}

// Players of about the role's strength who are not in its team.
std::vector<int64_t> strangers(Session& session, size_t count, int64_t seed) {
    std::vector<int64_t> ids;
    for (const Person& one : peopleNear(session.serverid, self(session).power, count + TEAM_SIZE, uint64_t(seed)))
        if (!holds(kept(session).members, one.id) && ids.size() < count) ids.push_back(one.id);
    return ids;
}

// A team of the hall. It has one or two members; every fifth team is full.
LeagueTeam openTeam(const Session& session, int64_t id) {
    const int64_t index = id - FIRST_OPEN_TEAM;
    require(index >= 0 && index < OPEN_TEAMS, ERR_TEAM_GONE);
    LeagueTeam open{{.id = id, .name = leagueTeamName(size_t(99 - 11 * index)), .verify = index % 4 != 3}};
    open.record.needlv = index % 3 == 1 ? 100 : 0;
    open.record.needpower = index % 4 == 2 ? 500000 : 0;
    for (int64_t place = 0; place < (index % 5 == 4 ? 3 : 2 - index % 2); place++)
        open.members.push_back(people(session.serverid).at(size_t(20 + 4 * index + place)).id);
    open.record.championid = open.members[0];
    open.record.line.playerid = open.members;
    return open;
}

team::Team listed(const Session& session, int64_t id) {
    LeagueTeam open = openTeam(session, id);
    for (const int64_t member : open.members) open.record.member.push_back(leagueCard(session, member));
    return open.record;
}

void admit(Session& session, int64_t playerid) {
    LeagueTeam& own = kept(session);
    require(own.members.size() < TEAM_SIZE, ERR_TEAM_FULL);
    own.members.push_back(playerid);
    own.record.line.playerid.push_back(playerid);
    search(session).invited.erase(playerid);
    if (drop(search(session).applicants, playerid))
        session.push(team::MSG_TEAM_DELETE_REQUEST_RESP{.requestid = playerid});
}

void enter(Session& session, int64_t teamid) {
    kept(session) = openTeam(session, teamid);
    admit(session, ownId(session));
    search(session).applied.clear();
    search(session).signUpAt = session.now() + SIGN_UP_SECONDS;
    session.push(team::MSG_TEAM_ENTER_RESP{.team = leagueRecord(session)});
}

const On newWeek(NewWeek, [](Session& session) { search(session) = {.formerMates = search(session).formerMates}; });

// --- what the computer's players do ---
std::vector<int64_t> takeDue(std::map<int64_t, int64_t>& answers, int64_t now) {
    std::vector<int64_t> due;
    for (const auto& [id, time] : answers)
        if (time <= now) due.push_back(id);
    for (const int64_t id : due) answers.erase(id);
    return due;
}

void fillOwnTeam(Session& session) {
    constexpr size_t AT_ONCE = 3;
    Search& state = search(session);
    for (const int64_t id : takeDue(state.invited, session.now())) {
        if (kept(session).members.size() >= TEAM_SIZE) return;
        admit(session, id);
        pushLeagueTeam(session);
    }
    if (kept(session).members.size() >= TEAM_SIZE || !state.applicants.empty()) return;
    if (session.now() < state.nextApplicants) return;
    state.applicants = strangers(session, AT_ONCE, ++state.draw);
    state.nextApplicants = session.now() + MINUTE;
    session.push(team::MSG_TEAM_CREATE_REQUEST_RESP{});
}

void leadForRole(Session& session) {
    LeagueTeam& own = kept(session);
    if (!search(session).signUpAt) search(session).signUpAt = session.now() + SIGN_UP_SECONDS;
    if (session.now() < search(session).signUpAt) return;
    for (const int64_t id : strangers(session, TEAM_SIZE - own.members.size(), 0)) admit(session, id);
    own.record.signup = own.record.trusteeship = 1;
    own.score = league::startingScore();
    search(session).signUpAt = 0;
    pushLeagueTeam(session);
    pushLeagueScore(session);
}

const On othersAct(Tick, [](Session& session) {
    if (!isFormingTime(session)) return;
    const team::Team& own = kept(session).record;
    if (!own.id) {
        const std::vector<int64_t> admitting = takeDue(search(session).applied, session.now());
        if (!admitting.empty()) enter(session, admitting[0]);
    } else if (own.championid == ownId(session)) {
        fillOwnTeam(session);
    } else if (!own.signup) {
        leadForRole(session);
    }
});

// Pushes the team when the role's line-up has changed, because the team's record contains it.
struct ToldLineup {
    std::string bytes;
};

std::string lineupBytes(Session& session) {
    const lineup::Lineup line = teamOf(session, ownId(session), LEAGUE_LINEUP).line;
    return encode(typeOf(&line), &line);
}

const On followLineup(Changed, [](Session& session) {
    if (!kept(session).record.id) return;
    const std::string& told = session.remembered<ToldLineup>().bytes;
    if (!told.empty() && told != lineupBytes(session)) pushLeagueTeam(session);
});

// --- finding a team ---
struct Browsing {
    int64_t lists = 0;
};

const Handler list([](Session& session, const team::MSG_TEAM_LIST_REQ&, team::MSG_TEAM_LIST_RESP& answer) {
    if (!isFormingTime(session)) return;
    const int64_t first = session.remembered<Browsing>().lists++;  // each refresh begins with other teams
    for (int64_t index = 0; index < OPEN_TEAMS; index++)
        answer.team.push_back(listed(session, FIRST_OPEN_TEAM + (3 * first + index) % OPEN_TEAMS));
});
const Handler apply([](Session& session, const team::MSG_TEAM_REQUEST_REQ& request, team::MSG_TEAM_REQUEST_RESP&) {
    requireMayJoin(session);
    const LeagueTeam wanted = openTeam(session, request.teamid);
    const Person me = self(session);
    require(wanted.members.size() < TEAM_SIZE, ERR_TEAM_FULL);
    require(me.lv >= wanted.record.needlv && me.power >= wanted.record.needpower, ERR_TEAM_TERMS);
    if (!wanted.record.verify) return enter(session, request.teamid);
    search(session).applied.emplace(request.teamid, session.now() + 4 * ANSWER_SECONDS);
});
const Handler applications([](Session& session, const team::MSG_TEAM_REQUEST_LIST_REQ& request,
                              team::MSG_TEAM_REQUEST_LIST_RESP& answer) {
    answer.teamid = request.teamid;
    if (request.teamid)
        for (const int64_t id : search(session).applicants)
            answer.request.push_back({.id = id, .actor = leagueMember(session, id), .teamid = kept(session).record.id});
    else
        for (const auto& [teamid, time] : search(session).applied)
            answer.request.push_back({.id = teamid, .teamid = teamid});
});

std::vector<int64_t> invitingTeams(Session& session) {  // an invitation has the id of its team
    std::vector<int64_t> ids;
    if (kept(session).record.id || !isFormingTime(session)) return ids;
    for (int64_t id = FIRST_OPEN_TEAM + 5; id < FIRST_OPEN_TEAM + 5 + INVITING_TEAMS; id++)
        if (!search(session).answered.count(id)) ids.push_back(id);
    return ids;
}

const Handler invitations([](Session& session, const team::MSG_TEAM_INVITE_LIST_REQ&,
                             team::MSG_TEAM_INVITE_LIST_RESP& answer) {
    for (const int64_t id : invitingTeams(session)) answer.invite.push_back({.id = id, .team = listed(session, id)});
});
const Handler answerInvitation([](Session& session, const team::MSG_TEAM_DO_INVITE_REQ& request,
                                  team::MSG_TEAM_DO_INVITE_RESP&) {
    if (request.agree) requireMayJoin(session);
    require(!request.agree || holds(invitingTeams(session), request.invitid), ERR_TEAM_GONE);
    search(session).answered.insert(openTeam(session, request.invitid).record.id);
    if (request.agree) enter(session, request.invitid);
});

const Handler create([](Session& session, const team::MSG_TEAM_CREATE_REQ& request,
                        team::MSG_TEAM_CREATE_RESP& answer) {
    requireMayJoin(session);
    requireName(request.name);
    require(request.needlv >= 0 && request.needpower >= 0);
    kept(session) = {{.id = FOUNDED_TEAM,
                      .name = request.name,
                      .verify = request.verify == 1,
                      .needlv = request.needlv,
                      .needpower = request.needpower}};
    kept(session).record.championid = ownId(session);
    admit(session, ownId(session));
    search(session).applied.clear();
    search(session).nextApplicants = 0;
    answer.team = leagueRecord(session);
});
const Handler quit([](Session& session, const team::MSG_TEAM_QUIT_REQ&, team::MSG_TEAM_QUIT_RESP&) {
    LeagueTeam& own = kept(session);
    require(own.record.id, ERR_NO_TEAM);
    require(!own.record.signup, ERR_SIGNED_UP);
    Search& state = search(session);
    drop(own.members, ownId(session));
    state.formerMates = {own.members.begin(), own.members.end()};
    state.applicants.clear();
    state.invited.clear();
    own = {};
});

// --- filling it ---
const Handler decide([](Session& session, const team::MSG_TEAM_DO_REQUEST_REQ& request,
                        team::MSG_TEAM_DO_REQUEST_RESP&) {
    captained(session);
    require(drop(search(session).applicants, request.requestid), ERR_TEAM_GONE);
    session.push(team::MSG_TEAM_DELETE_REQUEST_RESP{.requestid = request.requestid});
    if (!request.agree) return;
    admit(session, request.requestid);
    pushLeagueTeam(session);
});
const Handler invite = changeOfTeam(+[](Session& session, const team::MSG_TEAM_INVITE_REQ& request) {
    const LeagueTeam& own = captained(session);
    require(isFormingTime(session), ERR_LEAGUE_RESTS);
    require(own.members.size() < TEAM_SIZE, ERR_TEAM_FULL);
    require(isComputer(request.playerid) && !holds(own.members, request.playerid), ERR_TEAM_GONE);
    search(session).invited.emplace(request.playerid, session.now() + ANSWER_SECONDS);
});

enum Relation : int64_t { Stranger, Friend, GuildMate, FormerMate };

std::map<int64_t, Relation> recommended(Session& session, const team::MSG_TEAM_RECOMMENDED_REQ& request) {
    constexpr size_t MOST = 10, OF_EACH_KIND = 3;
    std::map<int64_t, Relation> players;
    const auto add = [&](const auto& ids, Relation relation, size_t count) {
        for (const int64_t id : ids)
            if (count && isComputer(id) && !holds(kept(session).members, id) && players.emplace(id, relation).second)
                count--;
    };
    std::vector<int64_t> ids;
    if (request.findstr) {
        for (const Person& one : people(session.serverid))
            if (one.name.find(request.name) != std::string::npos) ids.push_back(one.id);
        add(ids, Stranger, MOST);
        return players;
    }
    add(search(session).formerMates, FormerMate, OF_EACH_KIND);
    if (request.firend) add(friendsOf(session), Friend, OF_EACH_KIND);
    for (const faction::Member& mate : guildOf(session).members) ids.push_back(mate.playerid);
    if (request.faction) add(ids, GuildMate, OF_EACH_KIND);
    add(strangers(session, MOST, -1 - search(session).draw), Stranger, MOST - players.size());
    return players;
}

const Handler recommend([](Session& session, const team::MSG_TEAM_RECOMMENDED_REQ& request,
                           team::MSG_TEAM_RECOMMENDED_RESP& answer) {
    if (request.refresh) search(session).draw++;
    for (const auto& [id, relation] : recommended(session, request)) {
        team::Member& member = answer.member.emplace_back(leagueMember(session, id));
        member.ftype = relation;
        member.status = int64_t(search(session).invited.count(id));
    }
});

// --- leading it ---
const Handler dismiss = changeOfTeam(+[](Session& session, const team::MSG_TEAM_CLICK_REQ& request) {
    LeagueTeam& own = captained(session);
    require(!own.record.signup, ERR_SIGNED_UP);
    require(request.playerid != ownId(session) && drop(own.members, request.playerid), ERR_TEAM_GONE);
    drop(own.record.line.playerid, request.playerid);
    if (own.record.line.hideid == request.playerid) own.record.line.hideid = 0;
    search(session).formerMates.insert(request.playerid);
});
const Handler handOver = changeOfTeam(+[](Session& session, const team::MSG_TEAM_TRANSFER_REQ& request) {
    LeagueTeam& own = captained(session);
    require(drop(own.members, request.playerid), ERR_TEAM_GONE);
    own.members.insert(own.members.begin(), request.playerid);
    own.record.championid = request.playerid;
    own.record.trusteeship = 1;  // the role must keep the right to challenge: computer captains never do
    search(session).signUpAt = 0;
});
const Handler renameTeam = changeOfTeam(+[](Session& session, const team::MSG_TEAM_CHANGE_NAME_REQ& request) {
    requireName(request.name);
    ledLeagueTeam(session).record.name = request.name;
});
const Handler setTerms = changeOfTeam(+[](Session& session, const team::MSG_TEAM_CONDITION_REQ& request) {
    require(request.needlv >= 0 && request.needpower >= 0);
    team::Team& record = ledLeagueTeam(session).record;
    record.needlv = request.needlv;
    record.needpower = request.needpower;
});
const Handler setVerify = changeOfTeam(+[](Session& session, const team::MSG_TEAM_VERIFY_REQ& request) {
    ledLeagueTeam(session).record.verify = request.verify == 1;
});
const Handler trust = changeOfTeam(+[](Session& session, const team::MSG_TEAM_TRUSTEESHIP_REQ& request) {
    captained(session).record.trusteeship = request.status == 1;
});
const Handler signUp([](Session& session, const team::MSG_TEAM_SIGNUP_REQ&, team::MSG_TEAM_SIGNUP_RESP&) {
    LeagueTeam& own = ledLeagueTeam(session);
    require(isFormingTime(session), ERR_LEAGUE_RESTS);
    require(own.members.size() == TEAM_SIZE, ERR_TEAM_SHORT);
    require(!own.record.signup, ERR_SIGNED_UP);
    own.record.signup = 1;
    own.score = league::startingScore();
    pushLeagueScore(session);
    pushLeagueTeam(session);
});
const Handler withdraw = changeOfTeam(+[](Session& session, const team::MSG_TEAM_CANCELSIGNUP_REQ&) {
    LeagueTeam& own = ledLeagueTeam(session);
    require(league::periodAt(session.now()) == league::Forming, ERR_SIGNED_UP);
    own.record.signup = own.score = 0;
});
const Handler saveOrder([](Session& session, const team::MSG_TEAM_SAVE_LINE_REQ& request,
                           team::MSG_TEAM_SAVE_LINE_RESP&) {
    setFightingOrder(session, request.playerid, request.hidden);
    pushLeagueTeam(session);
});
}  // namespace

LeagueTeam& leagueTeam(Session& session) { return kept(session); }

LeagueTeam& ledLeagueTeam(Session& session) {
    LeagueTeam& own = kept(session);
    require(own.record.id, ERR_NO_TEAM);
    require(own.record.championid == ownId(session) || own.record.trusteeship == 1, ERR_NOT_CAPTAIN);
    return own;
}

void setFightingOrder(Session& session, const std::vector<int64_t>& order, int64_t hidden) {
    LeagueTeam& own = ledLeagueTeam(session);
    require(own.record.signup, ERR_NOT_SIGNED_UP);
    require(std::is_permutation(order.begin(), order.end(), own.members.begin(), own.members.end()));
    require(!hidden || holds(order, hidden));
    own.record.line = {.playerid = order, .hideid = hidden};
}

Person leaguePlayer(const Session& session, int64_t playerid) {
    Person player = person(session, playerid);
    if (!player.computer) player.power = teamOf(session, playerid, LEAGUE_LINEUP).power();
    return player;
}

team::Member leagueCard(const Session& session, int64_t playerid) {
    return {.actor = card<team::Actor>(session, leaguePlayer(session, playerid))};
}

team::Member leagueMember(const Session& session, int64_t playerid) {
    team::Member member = leagueCard(session, playerid);
    Team heroes = teamOf(session, playerid, LEAGUE_LINEUP);
    Outfit outfit = outfitOf(session, person(session, playerid), heroes);
    member.lineup = heroes.line;
    member.artifact.configid = heroes.line.weaponid;
    member.item = std::move(outfit.items);
    member.totem = std::move(outfit.cards);
    for (const hero::Hero& hero : heroes.heroes)
        (hero.id == heroes.line.relieferid ? member.reliefer : member.hero.emplace_back()) = hero;
    return member;
}

team::Team leagueRecord(Session& session) {
    const LeagueTeam& own = kept(session);
    team::Team record = own.record;
    for (const int64_t id : own.members) {
        team::Member& member = record.member.emplace_back(leagueMember(session, id));
        member.actor.hidden = record.line.hideid;
        member.beating = own.beaten && id == ownId(session);
    }
    session.remembered<ToldLineup>().bytes = lineupBytes(session);
    return record;
}

void pushLeagueTeam(Session& session) { session.push(team::MSG_TEAM_UPDATE_RESP{.team = leagueRecord(session)}); }

std::string leagueTeamName(size_t index) {
    static const char* const firsts[] = {"晨星", "暮色", "赤焰", "苍岚", "银月",
                                         "疾风", "磐石", "流萤", "惊雷", "白露"};
    static const char* const seconds[] = {"小队", "旅团", "之翼", "先锋", "剧团",
                                          "守望", "游侠", "同盟", "之刃", "三杰"};
    return std::string(firsts[index % 10]) + seconds[(index + index / 10) % 10];
}
}  // namespace practice
