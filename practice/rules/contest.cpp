// The weekly contest on three roads, driven by the clock: enrolment, choice of a road, meetings, bets, achievements.
#include <utility>

#include "cache/ContestCache.h"
#include "cache/MissionCache.h"
#include "practice/fight.h"
#include "practice/rules.h"
#include "practice/rules/contest_war.h"
#include "practice/rules/mail.h"
#include "practice/rules/rankings.h"
#include "practice/rules/tasks.h"
#include "tables/global_value.h"
#include "tables/ladder.h"

namespace practice {
namespace {
using namespace compet;

constexpr int64_t WEEKLY_COINS = 1000, MIDDLE_ROAD = 2, PRIZE_MAIL = 3202;
constexpr int64_t ERR_NO_ENROLMENT = 3202, ERR_ENROLLED = 3203, ERR_NOT_ENROLLED = 3204, ERR_ROAD_FIXED = 3205,
                  ERR_NO_MEETING = 3206;

// What the role has done in one week.
struct Enlistment {
    int64_t monday = 0;
    bool enrolled = false, rewarded = false;
    int64_t road = 0, joined = 0, power = 0;
    std::vector<int64_t> claims;  // when each meeting was claimed
    int64_t coins = WEEKLY_COINS;
    Stakes stakes;
    int64_t counted = 0;  // rounds whose kills are already in KillTally
    KEEP(monday, enrolled, rewarded, road, joined, power, claims, coins, stakes, counted)
};

struct KillTally {
    int64_t own = 0, server = 0;
    KEEP(own, server)
};

const Kept<Enlistment> enlistment("contest");
const Kept<KillTally> tally("contest kills");

bool mayEnter(Session& session) {
    return session.role->player.lv >= globalValue(CONTEST_LEVEL) &&
           serverDay(session.world, session.serverid) > globalValue(CONTEST_AFTER_DAYS);
}

// The contest in the week of the role's entry, at a given time.
class Contest {
public:
    Session& session;
    Enlistment& entry;
    const int64_t time, stage;
    const RoadWar war;
    const Moment now;

    Contest(Session& of, int64_t at)
        : session(of),
          entry(enlistment(of)),
          time(at),
          stage(contestPhase(at).number),
          war(fielded()),
          now(war.at(at)) {}

    bool inBattle() const { return stage == cs_battle; }
    bool ended() const { return inBattle() && !now.section; }
    size_t lastRound() const { return std::min(now.round, war.rounds - 1); }  // the last round that has begun

    int64_t road() const {  // the middle road if the role hasn't chosen any
        return entry.road ? entry.road : entry.enrolled && stage >= cs_running ? MIDDLE_ROAD : 0;
    }

    std::vector<Squad> squads(size_t roundsFought) const {
        std::vector<Squad> all = war.after(roundsFought);
        all.erase(std::remove_if(all.begin(), all.end(), [this](auto& one) { return one.joined > time; }), all.end());
        return all;
    }

    // During the march the role has a meeting about every two hours.
    std::vector<AdventureEvent> meetings() const {
        std::vector<AdventureEvent> met;
        const auto rows = g_tabSrc<TAB_UnrealAdventure>();
        const int64_t last = entry.enrolled ? std::min(time, stageStart(entry.monday, cs_battle)) : 0;
        for (int64_t at = stageStart(entry.monday, cs_running) + 17 * MINUTE; at <= last && rows.size();
             at += 113 * MINUTE) {
            const int64_t claimed = met.size() < entry.claims.size() ? entry.claims[met.size()] : 0;
            met.push_back({.adventureid = rows[size_t(at / MINUTE) % rows.size()].id,
                           .happentime = at,
                           .awarded = claimed != 0,
                           .awardedtime = claimed});
        }
        return met;
    }

    Amounts claimMeetings() const {
        Amounts found;
        for (const AdventureEvent& meeting : meetings()) {
            if (meeting.awarded) continue;
            const List drop = g_tab<TAB_UnrealAdventure>(meeting.adventureid)->u_Drop;
            found += {{drop[0], drop[1]}};
            entry.claims.push_back(time);
        }
        return found;
    }

    MSG_COMPET_INIT_RESP state() const {
        MSG_COMPET_INIT_RESP told{.self_way_num = {0, 0, 0}, .opp_way_num = {0, 0, 0}, .self_way = road()};
        told.stage = stage;
        told.enrolled = entry.enrolled;
        told.state = ended();
        told.guessmoney = entry.coins;
        if (stage < cs_ready) return told;
        told.opp_serverid = war.rivalServer;
        told.opp_servernick = serverName(war.rivalServer);
        told.serverinstance = instanceOf(session, war.rivalServer);
        for (const Squad& squad : squads(now.fought())) {
            told.mynum += squad.home;
            (squad.home ? told.self_way_num : told.opp_way_num)[size_t(squad.road - 1)] += squad.stamina > 0;
        }
        if (!inBattle()) return told;
        told.round = int64_t(lastRound()) + 1;
        told.sectiontime = now.since;
        told.section = ended() ? int64_t(bs_award) : now.section;
        return told;
    }

    // Counts the kills of the finished rounds and pays the bets. Returns the coins won.
    int64_t settle() const {
        if (entry.enrolled && stage < cs_running) entry.power = teamOf(session, ownId(), CONTEST_LINEUP).power();
        for (const Duel& duel : war.duels) {
            if (int64_t(duel.round) < entry.counted || duel.round >= now.fought() || !duel.attackerWon) continue;
            tally(session).server++;
            tally(session).own += duel.atk.id == ownId();
        }
        entry.counted = int64_t(now.fought());
        if (ended() && entry.enrolled && !std::exchange(entry.rewarded, true)) mailPrizes();
        const int64_t won = entry.stakes.settle({now.fought()});
        entry.coins += won;
        return won;
    }

private:
    int64_t ownId() const { return session.role->player.id; }

    RoadWar fielded() const {
        const Squad own{ownId(), entry.power, true, road(),
                        entry.road ? entry.joined : stageStart(entry.monday, cs_running)};
        return {entry.monday, session.serverid, road() ? &own : nullptr};
    }

    void mailPrizes() const {
        constexpr int64_t FOR_OUTCOME = 1, FOR_KILLS = 2;
        const MSG_COMPET_INIT_RESP end = state();
        const auto fallen = [](const std::vector<int64_t>& roads) { return std::count(roads.begin(), roads.end(), 0); };
        const int64_t place = fallen(end.self_way_num) < fallen(end.opp_way_num) ? 1 : 2;
        int64_t kills = 0;
        for (const Squad& squad : squads(war.rounds))
            if (squad.id == ownId()) kills = squad.kills;
        Amounts prizes;
        for (const TAB_UnrealPrice& row : g_tabSrc<TAB_UnrealPrice>())
            if ((row.PriceType == FOR_OUTCOME && row.PriceNum == place) ||
                (row.PriceType == FOR_KILLS && row.PriceNum == kills))
                prizes += row.u_Reward.pairs();
        sendMail(session, PRIZE_MAIL, {std::to_string(kills)}, prizes);
    }
};

// Sends the unclaimed rewards of the role's last week by mail.
void closeWeek(Session& session) {
    constexpr int64_t MEETINGS_MAIL = 3203;
    const Contest last(session, timeInWeek(enlistment(session).monday, weekSecond(8, 0, 0)) - 1);
    last.settle();
    if (const Amounts found = last.claimMeetings(); !found.empty()) sendMail(session, MEETINGS_MAIL, {}, found);
}

Contest contestOf(Session& session) {
    const int64_t monday = timeInWeek(session.now(), 0);
    if (enlistment(session).monday != monday) {
        if (enlistment(session).monday) closeWeek(session);
        enlistment(session) = {monday};
    }
    return {session, session.now()};
}

struct ContestNews {  // the state that the client has been sent
    int64_t monday = 0, stage = 0, sectionStart = 0;
    size_t meetings = 0;
    bool ended = false;
};

void pushNews(const Contest& contest, const ContestNews& known, const ContestNews& news) {
    Session& session = contest.session;
    const bool staged = news.stage != known.stage || news.monday != known.monday;
    const bool closed = news.ended && (staged || !known.ended);
    const std::vector<AdventureEvent> met = contest.meetings();
    if (staged) session.push(MSG_COMPET_UPDATE_STAGE_RESP{.stage = news.stage});
    if (news.monday != known.monday)
        session.push(MSG_COMPET_ADVENTURE_LIST_RESP{.adventure = met});
    else if (met.size() > known.meetings)
        session.push(MSG_COMPET_ADVENTURE_RESP{.adventure = {met.begin() + ptrdiff_t(known.meetings), met.end()}});
    if (contest.now.section &&
        news.sectionStart != known.sectionStart)  // the client requests the rest when a round begins
        session.push(MSG_COMPET_UPDATE_SECTION_RESP{
            .round = int64_t(contest.now.round) + 1, .section = contest.now.section, .sectime = contest.now.since});
    else if (staged || closed)
        session.push(contest.state());
    if (closed) session.push(MSG_COMPET_CLOSED_RESP{});
}

const On announce(Tick, [](Session& session) {
    if (!mayEnter(session)) return;
    const Contest contest = contestOf(session);
    if (const int64_t won = contest.settle())
        session.push(MSG_COMPET_GUESS_AWARD_RESP{.award = {{.configid = ContestState::COIN, .count = won}},
                                                 .guessmoney = contest.entry.coins});
    const ContestNews news{contest.entry.monday, contest.stage, contest.now.since, contest.meetings().size(),
                           contest.ended()};
    const ContestNews known = std::exchange(session.remembered<ContestNews>(), news);
    if (known.monday) pushNews(contest, known, news);
});

const TaskList achievements(ContestMission, [](Session& session) {
    std::vector<Task> tasks;
    for (const TAB_UnrealAchievement& row : g_tabSrc<TAB_UnrealAchievement>()) {
        const int64_t kills = row.GroupiD == ContestState::Personal ? tally(session).own : tally(session).server;
        tasks.push_back({row.id, kills, kills >= row.Progress, row.Dropid});
    }
    return tasks;
});

Actor actorOf(Session& session, const Squad& squad) {
    Actor actor = card<Actor>(session, person(session, squad.id));
    actor.power = squad.power;
    actor.tp = squad.stamina;
    actor.killnum = squad.kills;
    actor.way = squad.road;
    actor.enrolltime = squad.joined;
    return actor;
}

CompetVersus versusOf(const Contest& contest, const Duel& duel) {
    CompetVersus versus{.atk = actorOf(contest.session, duel.atk),
                        .def = actorOf(contest.session, duel.def),
                        .battleid = duel.battle()};
    versus.versusid = duel.id;
    versus.create_time = contest.war.roundStart(duel.round);
    if (duel.round < contest.now.fought()) versus.resultcode = duel.attackerWon ? 1 : 2;
    return versus;
}

VersusActor sideOf(Session& session, const Squad& squad, const Side& afterBattle) {
    constexpr int64_t WHOLE = 10000;
    const Team team = teamOf(session, squad.id, CONTEST_LINEUP);
    const Health left = afterBattle.shares();
    VersusActor side{.id = squad.id, .actor = actorOf(session, squad), .lineup = team.line};
    for (const hero::Hero& hero : team.heroes)
        side.hero.push_back(
            {.hero = hero, .start_hpper = WHOLE, .end_hpper = left.count(hero.id) ? left.at(hero.id) : WHOLE});
    return side;
}

template <class Answer>
Fight tellInFull(Session& session, const Duel& duel, Answer& answer) {
    Fight fought = decidedFight(session, duel.battle());
    answer.atk = sideOf(session, duel.atk, fought.own);
    answer.def = sideOf(session, duel.def, fought.foe);
    answer.battleid = duel.battle();
    answer.resultcode = duel.attackerWon ? 1 : 2;
    return fought;
}

std::pair<int64_t, int64_t> oddsOf(const Duel& duel) {
    const auto share = int64_t(100 * duel.attackersChance());
    for (const TAB_LadderGambling& band : g_tabSrc<TAB_LadderGambling>())
        if (share >= band.u_LeftRatio[0] && share <= band.u_LeftRatio[1]) return {band.LeftOdds, band.RightOdds};
    refuse();
}

const Handler init([](Session& session, const MSG_COMPET_INIT_REQ&, MSG_COMPET_INIT_RESP& answer) {
    answer = contestOf(session).state();
});
const Handler enrol([](Session& session, const MSG_COMPET_ENROLL_REQ&, MSG_COMPET_ENROLL_RESP&) {
    const Contest contest = contestOf(session);
    require(mayEnter(session), ERR_LEVEL);
    require(!std::exchange(contest.entry.enrolled, true), ERR_ENROLLED);
    require(contest.stage == cs_enroll, ERR_NO_ENROLMENT);
    contest.entry.power = teamOf(session, session.role->player.id, CONTEST_LINEUP).power();
    require(contest.entry.power, ERR_NO_HERO);
});
const Handler chooseRoad([](Session& session, const MSG_COMPET_SELECT_ROUND_REQ& request,
                            MSG_COMPET_SELECT_ROUND_RESP& answer) {
    const Contest contest = contestOf(session);
    require(contest.entry.enrolled, ERR_NOT_ENROLLED);
    require(contest.stage == cs_ready, ERR_ROAD_FIXED);
    answer.round = contest.entry.road = counted(request.round, CONTEST_ROADS);
    contest.entry.joined = session.now();
});
const Handler camp([](Session& session, const MSG_COMPET_ROUND_ACTOR_REQ& request,
                      MSG_COMPET_ROUND_ACTOR_RESP& answer) {
    for (const Squad& squad : contestOf(session).squads(0)) {
        if (!squad.home || squad.road != request.round) continue;
        RoundActor& listed = answer.actor.emplace_back(RoundActor{.actor = actorOf(session, squad)});
        const Team team = teamOf(session, squad.id, CONTEST_LINEUP);
        for (const hero::Hero& hero : team.heroes) {
            HeroShow& shown = hero.id == team.line.relieferid ? listed.reliefer : listed.hero.emplace_back();
            shown = {.configid = hero.configid,
                     .lv = hero.lv,
                     .fight = hero.fight,
                     .star = hero.star,
                     .skinid = hero.skinid};
        }
    }
});

const Handler meetings([](Session& session, const MSG_COMPET_ADVENTURE_LIST_REQ&,
                          MSG_COMPET_ADVENTURE_LIST_RESP& answer) {
    answer.adventure = contestOf(session).meetings();
});
const Handler claim([](Session& session, const MSG_COMPET_ADVENTURE_AWARD_REQ&,
                       MSG_COMPET_ADVENTURE_AWARD_RESP& answer) {
    const Amounts found = contestOf(session).claimMeetings();
    require(!found.empty(), ERR_NO_MEETING);
    answer.award = session.give(found);
});

const Handler board([](Session& session, const MSG_COMPET_CURR_VERSUS_REQ& request,
                       MSG_COMPET_CURR_VERSUS_RESP& answer) {
    const Contest contest = contestOf(session);
    for (const Duel& duel : contest.war.duels)
        if (contest.now.section && duel.round == contest.now.round && duel.atk.road == request.round)
            answer.versus.push_back(versusOf(contest, duel));
    for (const Squad& squad : contest.squads(contest.now.round)) {
        if (squad.road != request.round) continue;
        (squad.home ? answer.fmax : answer.omax)++;
        if (!squad.stamina) continue;
        // The first squads in line fight now. The answer shows them as they were before the fight.
        const size_t place = size_t((squad.home ? answer.fcurr : answer.ocurr)++);
        if (place < answer.versus.size())
            (squad.home ? answer.versus[place].atk : answer.versus[place].def) = actorOf(session, squad);
        else
            (squad.home ? answer.factor : answer.oactor).push_back(actorOf(session, squad));
    }
    if (contest.now.section) answer.guessid = contest.war.featured(contest.now.round).id;
});
const Handler history([](Session& session, const MSG_COMPET_HISTORY_VERSUS_REQ& request,
                         MSG_COMPET_HISTORY_VERSUS_RESP& answer) {
    const Contest contest = contestOf(session);
    for (const Duel& duel : contest.war.duels)
        if (duel.round < contest.now.round && duel.atk.road == request.round)
            answer.versus.push_back(versusOf(contest, duel));
});
const Handler record([](Session& session, const MSG_COMPET_VERSUS_REQ& request, MSG_COMPET_VERSUS_RESP& answer) {
    const Contest contest = contestOf(session);
    const Duel& duel = contest.war.duels[size_t(counted(request.versusid, int64_t(contest.war.duels.size())) - 1)];
    require(contest.inBattle() && duel.round <= contest.now.round, ERR_NO_BATTLE);
    answer.note = tellInFull(session, duel, answer).data.notes;
});
const Handler killers([](Session& session, const MSG_COMPET_KILL_LIST_REQ&, MSG_COMPET_KILL_LIST_RESP& answer) {
    const Contest contest = contestOf(session);
    for (const Squad& squad : contest.squads(contest.now.fought()))
        if (squad.kills) answer.actor.push_back(actorOf(session, squad));
});

// Removes data that only the later sections of a round may show.
void holdBack(int64_t section, MSG_COMPET_GUESS_INFO_RESP& answer) {
    if (section == bs_guess) answer.battleid = 0;
    if (section != bs_guess && section != bs_battle) return;
    answer.resultcode = 0;
    for (VersusActor* side : {&answer.atk, &answer.def})
        for (VersusHero& one : side->hero) one.end_hpper = 0;
}

const Handler offer([](Session& session, const MSG_COMPET_GUESS_INFO_REQ&, MSG_COMPET_GUESS_INFO_RESP& answer) {
    const Contest contest = contestOf(session);
    if (!contest.inBattle()) return;
    const Duel& duel = contest.war.featured(contest.lastRound());
    tellInFull(session, duel, answer);
    if (session.world.options.sparse) holdBack(contest.now.section, answer);
    std::tie(answer.atk_odds, answer.def_odds) = oddsOf(duel);
    const auto stake = contest.entry.stakes.byRound.find(int64_t(duel.round));
    if (stake != contest.entry.stakes.byRound.end()) {
        answer.guessed = 1;
        answer.guessid = stake->second.backed;
    }
});
const Handler bet([](Session& session, const MSG_COMPET_GUESS_REQ& request, MSG_COMPET_GUESS_RESP& answer) {
    const Contest contest = contestOf(session);
    require(mayEnter(session), ERR_LEVEL);
    require(contest.now.section == bs_guess, ERR_BETS_CLOSED);
    const Duel& duel = contest.war.featured(contest.now.round);
    const bool onAttacker = request.playerid == duel.atk.id;
    require(onAttacker || request.playerid == duel.def.id);
    require(counted(request.num, globalValue(MOST_STAKE)) % 10 == 0);
    const auto [atkOdds, defOdds] = oddsOf(duel);
    Stakes::Stake stake{request.playerid, request.num};
    if (onAttacker == duel.attackerWon) stake.winnings = request.num * (onAttacker ? atkOdds : defOdds) / 10000;
    require(contest.entry.stakes.byRound.emplace(int64_t(duel.round), stake).second, ERR_BET_PLACED);
    require((contest.entry.coins -= request.num) >= 0, ERR_BET_COINS);
    answer.playerid = request.playerid;
    answer.guessmoney = contest.entry.coins;
});
const Handler bets([](Session& session, const MSG_COMPET_GUESS_LIST_REQ&, MSG_COMPET_GUESS_LIST_RESP& answer) {
    const Contest contest = contestOf(session);
    for (const auto& [round, stake] : contest.entry.stakes.byRound)
        answer.gs.push_back({.vs = versusOf(contest, contest.war.featured(size_t(round))),
                             .offmoney = stake.settled ? stake.winnings : 0,
                             .round = round + 1,
                             .playerid = stake.backed,
                             .wagermoney = stake.coins});
});
}  // namespace
}  // namespace practice
