// The week of the team league. The role's team fights computer teams, best of three, for points by TAB_GroupFight.
#include "practice/rules/league.h"

#include <utility>

#include "cache/TeamCache.h"
#include "frame/numbers.h"
#include "practice/fight.h"
#include "practice/rules.h"
#include "practice/rules/mail.h"
#include "practice/rules/rankings.h"
#include "tables/fight.h"
#include "tables/league.h"

namespace practice {
namespace {
using league::TEAM_SIZE;

constexpr int64_t FIRST_RIVAL = 1001, RIVALS = 60, BEST_SCORE = 1545, SCORE_STEP = 10;

struct Week {
    std::map<int64_t, int64_t> gains;  // score gains of the rival teams
    std::vector<int64_t> offered;
    std::vector<team::FightLog> log;  // newest last
    int64_t fights = 0, rewardmark = 0;
    int64_t avenger = 0, revengeAt = 0;
    KEEP(gains, offered, log, fights, rewardmark, avenger, revengeAt)
};

const Kept<Week> week("league week");

struct Entrant {
    int64_t id = 0, serverid = 0, score = 0;
    std::string name;
    std::vector<int64_t> order;
};

Entrant rival(Session& session, int64_t id) {
    const int64_t index = id - FIRST_RIVAL;
    Entrant one{.id = id,
                .serverid = 1 + index % SERVERS,
                .score = BEST_SCORE - SCORE_STEP * index,
                .name = leagueTeamName(size_t(index))};
    if (const auto gain = week(session).gains.find(id); gain != week(session).gains.end()) one.score += gain->second;
    for (size_t place = 0; place < TEAM_SIZE; place++)
        one.order.push_back(people(one.serverid).at(size_t(index * 2) + 2 * place).id);
    return one;
}

Entrant ownEntrant(Session& session) {
    const LeagueTeam& own = leagueTeam(session);
    return {.id = own.record.id,
            .serverid = session.serverid,
            .score = own.score,
            .name = own.record.name,
            .order = own.record.line.playerid};
}

std::vector<Entrant> ranking(Session& session) {
    std::vector<Entrant> all;
    for (int64_t index = 0; index < RIVALS; index++) all.push_back(rival(session, FIRST_RIVAL + index));
    if (leagueTeam(session).record.signup) all.push_back(ownEntrant(session));
    std::stable_sort(all.begin(), all.end(), g_sort_table_max(&Entrant::score));
    return all;
}

int64_t rankOf(Session& session, int64_t id) {  // 0: not ranked
    const std::vector<Entrant> all = ranking(session);
    const auto found = std::find_if(all.begin(), all.end(), [id](const Entrant& one) { return one.id == id; });
    return found == all.end() ? 0 : found - all.begin() + 1;
}

int64_t ownRank(Session& session) {
    return league::periodAt(session.now()) == league::Forming ? 0 : rankOf(session, leagueTeam(session).record.id);
}

int64_t powerOf(const Session& session, const Entrant& team) {
    int64_t sum = 0;
    for (const int64_t id : team.order) sum += leaguePlayer(session, id).power;
    return sum;
}

const Handler open([](Session& session, const team::MSG_TEAM_OPEN_REQ&, team::MSG_TEAM_OPEN_RESP& answer) {
    answer.team = leagueRecord(session);
    answer.rank = ownRank(session);
    answer.rewardmark = week(session).rewardmark;
    if (league::periodAt(session.now()) == league::Forming) return;
    for (const Entrant& one : ranking(session)) {
        team::RankTeam entry{.rank = int64_t(answer.ranklist.size()) + 1,
                             .score = one.score,
                             .serverid = one.serverid,
                             .servername = serverName(one.serverid),
                             .teamname = one.name,
                             .power = powerOf(session, one),
                             .captainid = one.order[0],
                             .teamid = one.id,
                             .instance = std::to_string(instanceOf(session, one.serverid))};
        for (const int64_t id : one.order) entry.teamlist.push_back(leagueCard(session, id));
        answer.ranklist.push_back(std::move(entry));
    }
});

// Draws three rivals from the twelve teams of other servers with the most similar power.
void drawRivals(Session& session) {
    constexpr size_t NEAREST = 12, OFFERED = 3;
    const int64_t own = powerOf(session, ownEntrant(session));
    std::vector<std::pair<int64_t, int64_t>> byDistance;
    for (const Entrant& one : ranking(session))
        if (one.serverid != session.serverid) byDistance.push_back({std::abs(powerOf(session, one) - own), one.id});
    std::sort(byDistance.begin(), byDistance.end());
    std::shuffle(byDistance.begin(), byDistance.begin() + NEAREST, session.world.random);
    week(session).offered.clear();
    for (size_t index = 0; index < OFFERED; index++) week(session).offered.push_back(byDistance[index].second);
}

void requireChallenging(Session& session) {
    require(leagueTeam(session).record.signup, ERR_NOT_SIGNED_UP);
    require(league::periodAt(session.now()) == league::Challenge, ERR_NOT_CHALLENGING);
}

const Handler match([](Session& session, const team::MSG_TEAM_MATCHING_REQ& request,
                       team::MSG_TEAM_MATCHING_RESP& answer) {
    requireChallenging(session);
    if (request.refresh || week(session).offered.empty()) drawRivals(session);
    for (const int64_t id : week(session).offered) {
        const Entrant one = rival(session, id);
        team::RivalTeam& entry = answer.rivallist.emplace_back(
            team::RivalTeam{.teamid = id,
                            .teamname = one.name,
                            .score = one.score,
                            .instance = std::to_string(instanceOf(session, one.serverid))});
        for (const int64_t member : one.order)
            entry.teamlist.emplace_back(leagueMember(session, member)).actor.hidden = one.order[size_t(id) % TEAM_SIZE];
    }
});

// --- fights ---
void addScore(Session& session, const Entrant& team, int64_t points) {
    (team.id >= FIRST_RIVAL ? week(session).gains[team.id] : leagueTeam(session).score) += points;
}

void scoreFight(Session& session, const Entrant& attacker, const Entrant& defender, bool won) {
    const auto holds = [](const List& bracket, int64_t score) { return bracket[0] <= score && score <= bracket[1]; };
    for (const TAB_GroupFight& row : g_tabSrc<TAB_GroupFight>()) {
        if (!holds(row.u_RankAtk, attacker.score) || !holds(row.u_RankDef, defender.score)) continue;
        if (won) addScore(session, attacker, row.winscore);
        const Entrant& loser = won ? defender : attacker;
        addScore(session, loser, -std::min(row.lostscore, loser.score));
    }
}

team::TeamLine lineBefore(Session& session, const Entrant& team, bool won) {
    team::TeamLine line{.result = won, .fightpower = powerOf(session, team), .oldrank = rankOf(session, team.id)};
    line.oldscore = team.score;
    line.serverid = team.serverid;
    line.name = team.name;
    for (const int64_t id : team.order)
        line.members.push_back(card<team::LogMember>(session, leaguePlayer(session, id)));
    return line;
}

void finishLine(Session& session, team::TeamLine& line, int64_t id) {
    line.rank = rankOf(session, id);
    line.score = id >= FIRST_RIVAL ? rival(session, id).score : leagueTeam(session).score;
}

team::LogSide logSide(Session& session, int64_t playerid) {
    const team::Member member = leagueMember(session, playerid);
    return {.name = member.actor.name,
            .power = member.actor.power,
            .lineup = member.lineup,
            .herolist = member.hero,
            .itemlist = member.item,
            .totem = member.totem,
            .reliefer = member.reliefer};
}

void keep(Session& session, const std::vector<team::FightLog>& battles) {
    constexpr int64_t KEPT_FIGHTS = 10;
    std::vector<team::FightLog>& log = week(session).log;
    log.insert(log.end(), battles.begin(), battles.end());
    while (log.front().group + KEPT_FIGHTS <= log.back().group) log.erase(log.begin());
}

// Scores a team fight and stores a record for each battle. The last record also has both teams.
std::vector<team::FightLog> settle(Session& session, const Entrant& attacker, const Entrant& defender,
                                   const std::vector<Fight>& fights) {
    const int64_t group = ++week(session).fights, rounds = g_tab<TAB_FightGround>(FIGHT_TYPE_7001)->Round;
    std::vector<team::FightLog> battles;
    for (const Fight& one : fights) {
        const size_t place = battles.size();
        battles.push_back({.group = group,
                           .teamid = attacker.id,
                           .battleid = one.id,
                           .create_time = session.now(),
                           .result = one.won,
                           .round = one.rounds,
                           .maxround = rounds,
                           .note = one.data.notes,
                           .ack = logSide(session, attacker.order[place]),
                           .def = logSide(session, defender.order[place])});
    }
    team::FightLog& last = battles.back();
    last.ackline = lineBefore(session, attacker, last.result);
    last.defline = lineBefore(session, defender, !last.result);
    scoreFight(session, attacker, defender, last.result);
    finishLine(session, last.ackline, attacker.id);
    finishLine(session, last.defline, defender.id);
    keep(session, battles);
    pushLeagueTeam(session);
    pushLeagueScore(session);
    return battles;
}

std::vector<Side> sidesOf(Session& session, const Entrant& team) {
    std::vector<Side> sides;
    for (const int64_t id : team.order) sides.push_back(playerSide(session, id, LEAGUE_LINEUP));
    return sides;
}

const Handler challenge([](Session& session, const team::MSG_TEAM_CHALLENGE_REQ& request,
                           team::MSG_TEAM_CHALLENGE_RESP& answer) {
    requireChallenging(session);
    setFightingOrder(session, request.playerid, request.hidden);
    const std::vector<int64_t>& offered = week(session).offered;
    require(std::count(offered.begin(), offered.end(), request.teamid), ERR_NO_RIVAL);
    team::Team& record = leagueTeam(session).record;
    require(record.fightcount < league::mostAttempts(), ERR_NO_ATTEMPTS);
    if (!record.fightcount++) record.restoretime = session.now();
    record.ackcount++;

    const Entrant own = ownEntrant(session), foe = rival(session, request.teamid);
    const Series fought = series(session, FIGHT_TYPE_7001, sidesOf(session, own), sidesOf(session, foe));
    require(!fought.fights.empty(), ERR_NO_HERO);
    answer.fightlog = settle(session, own, foe, fought.fights);
    for (const Fight& one : fought.fights) answer.data.push_back(one.data);
    if (fought.won) {
        week(session).avenger = foe.id;
        week(session).revengeAt = session.now() + 30 * MINUTE;
    }
});

// A beaten team takes revenge. The team with more power wins the first two battles.
const On revenge(Tick, [](Session& session) {
    Week& state = week(session);
    if (!state.avenger || session.now() < state.revengeAt) return;
    const Entrant foe = rival(session, std::exchange(state.avenger, 0)), own = ownEntrant(session);
    if (league::periodAt(session.now()) != league::Challenge) return;
    const bool won = powerOf(session, foe) > powerOf(session, own);
    std::vector<Fight> fights;
    for (size_t place = 0; place < 2; place++) {
        const int64_t id = decidedMatch(FIGHT_TYPE_7001, foe.order[place], own.order[place], won, LEAGUE_LINEUP);
        fights.emplace_back(decidedFight(session, id)).id = id;
    }
    leagueTeam(session).beaten = true;
    settle(session, foe, own, fights);
    session.push(team::MSG_TEAM_FIGHTLOG_RESP{});
});

// Pushes score and rank when the challenges begin, because the ranking appears then.
struct ToldPeriod {
    int number = 0;
};

const On announce(Tick, [](Session& session) {
    const league::Period period = league::periodAt(session.now());
    const int before = std::exchange(session.remembered<ToldPeriod>().number, period);
    if (before == league::Forming && period == league::Challenge && leagueTeam(session).record.signup)
        pushLeagueScore(session);
});
const On recover(Tick, [](Session& session) {
    team::Team& record = leagueTeam(session).record;
    const int64_t waited = session.now() - record.restoretime;
    const int64_t back = within(divided(waited, league::recoverySeconds()), 0, record.fightcount);
    if (!back) return;
    record.fightcount -= back;
    record.restoretime += back * league::recoverySeconds();
    pushLeagueTeam(session);
});

const Handler records([](Session& session, const team::MSG_TEAM_WARRECORD_REQ&, team::MSG_TEAM_WARRECORD_RESP& answer) {
    answer.fightlog = week(session).log;
});
const Handler readRecords([](Session& session, const team::MSG_TEAM_FIGHTLOG_REQ&) {
    leagueTeam(session).beaten = false;
});

// --- rewards ---
bool isDue(Session& session, const TAB_GroupReward& row, int64_t position) {
    return leagueTeam(session).record.ackcount >= row.u_Param[0] &&
           !g_isFinishByIndex(week(session).rewardmark, position);
}

const Handler claim([](Session& session, const team::MSG_TEAM_GETREWARD_REQ& request,
                       team::MSG_TEAM_GETREWARD_RESP& answer) {
    const auto rows = league::rewardRows(league::ForChallenges);
    const TAB_GroupReward& row = *rows[size_t(counted(request.pos, int64_t(rows.size())) - 1)];
    require(isDue(session, row, request.pos));
    answer.rewardmark = week(session).rewardmark |= int64_t(1) << (request.pos - 1);
    answer.award = session.giveDrop(row.Dropid);
});

void mailRewards(Session& session) {
    const auto mail = [&session](const TAB_GroupReward& row, int64_t value) {
        sendMail(session, row.Postid, {std::to_string(value)}, rollDrop(row.Dropid, session.world.random));
    };
    int64_t position = 0;
    for (const TAB_GroupReward* row : league::rewardRows(league::ForChallenges))
        if (isDue(session, *row, ++position)) mail(*row, row->u_Param[0]);
    const int64_t rank = rankOf(session, leagueTeam(session).record.id);
    for (const TAB_GroupReward* row : league::rewardRows(league::ForRank))
        if (row->u_Param[0] <= rank && rank <= row->u_Param[1]) mail(*row, rank);
}

// Starts a new week. The team stays together, but must sign up again.
const On newWeek(NewWeek, [](Session& session) {
    LeagueTeam& own = leagueTeam(session);
    if (!own.record.signup) return;
    mailRewards(session);
    week(session) = {};
    own.record.signup = own.record.ackcount = own.record.fightcount = own.score = 0;
    own.beaten = false;
    pushLeagueTeam(session);
    pushLeagueScore(session);
});
}  // namespace

void pushLeagueScore(Session& session) {
    session.push(team::MSG_TEAM_SCOREUPDATE_RESP{.score = leagueTeam(session).score, .rank = ownRank(session)});
}
}  // namespace practice
