// The ranked arena: a week of challenges for score among the server's computer players.
#include "practice/rules/arena.h"

#include <utility>

#include "practice/fight.h"
#include "practice/rules.h"
#include "practice/rules/mail.h"
#include "practice/rules/praise.h"
#include "practice/rules/profile.h"
#include "practice/rules/vip.h"
#include "proto/arena.h"
#include "tables/competition.h"
#include "tables/fight.h"

namespace practice {
namespace {
using namespace arena;

constexpr int64_t OPENS_AT = 8, FIRST_SCORE = 1000;
constexpr int64_t PRAISE_RULE = 10001, DAILY_MAIL = 2101, SEASON_MAIL = 2102;

struct Ladder {
    std::map<int64_t, int64_t> gains;  // this week's score gains, by player
    std::vector<int64_t> rivals;
    std::vector<RankLog> log;            // newest last
    int64_t challenges = 0;              // all challenges so far
    int64_t best = 0;                    // the best rank after a challenge; 0: none yet
    int64_t avenger = 0, revengeAt = 0;  // the last challenged player, who will take revenge; when
    bool attacked = false;               // the role was attacked since it last read its log
    int64_t start = 0;                   // start of the week
    KEEP(gains, rivals, log, challenges, best, avenger, revengeAt, attacked, start)
};

const Kept<Ladder> ladder("arena");
const Kept<Praises> praises("arena praise");

int64_t scoreOf(Session& session, int64_t id) {
    const Ladder& state = ladder(session);
    const int64_t passed = std::clamp<int64_t>(session.now() - state.start, 0, WEEK);  // all begin at the same score
    const int64_t lead = isComputer(id) ? 5 * (PEOPLE - id % 1000) * passed / WEEK : 0;
    return FIRST_SCORE + lead + (state.gains.count(id) ? state.gains.at(id) : 0);
}

std::vector<int64_t> ranking(Session& session) {
    std::vector<std::pair<int64_t, int64_t>> scored{
        {-scoreOf(session, session.role->player.id), session.role->player.id}};  // above players with the same score
    for (const Person& who : people(session.serverid)) scored.emplace_back(-scoreOf(session, who.id), who.id);
    std::stable_sort(scored.begin(), scored.end(), [](auto& a, auto& b) { return a.first < b.first; });
    std::vector<int64_t> ids;
    for (const auto& entry : scored) ids.push_back(entry.second);
    return ids;
}

int64_t rankOf(Session& session, int64_t id) {
    const std::vector<int64_t> all = ranking(session);
    return std::find(all.begin(), all.end(), id) - all.begin() + 1;
}

Rodeo rodeoOf(Session& session, int64_t id) {
    Rodeo rodeo = card<Rodeo>(session, person(session, id));
    rodeo.score = scoreOf(session, id);
    rodeo.praise = praises(session).received(id);
    return rodeo;
}

template <class Answer>
void listBest(Session& session, size_t count, Answer& answer) {
    const std::vector<int64_t> all = ranking(session);
    for (size_t place = 0; place < std::min(count, all.size()); place++)
        answer.rodeo.push_back(rodeoOf(session, all[place]));
    answer.praise = praises(session).open(session, all, PRAISE_RULE);
}

// The winner gains more if the loser had a higher score. The loser loses half as much.
void score(Session& session, const Person& rival, bool challenger, bool won, int64_t battleid) {
    constexpr size_t KEPT = 20;
    const int64_t own = session.role->player.id, winner = won ? own : rival.id, loser = won ? rival.id : own;
    const int64_t gain = std::clamp<int64_t>(20 + (scoreOf(session, loser) - scoreOf(session, winner)) / 15, 10, 60);
    Ladder& state = ladder(session);
    state.gains[winner] += gain;
    state.gains[loser] -= gain / 2;
    if (state.log.size() >= KEPT) state.log.erase(state.log.begin());
    state.log.push_back({.playerid = own,
                         .challenger = challenger,
                         .battleid = battleid,
                         .rival_id = rival.id,
                         .rival_name = rival.name,
                         .rival_lv = rival.lv,
                         .rival_configid = rival.head,
                         .rival_headframe = rival.frame,
                         .win = won,
                         .off_score = won ? gain : -gain / 2,
                         .create_time = session.now()});
}

// Only roles that have fought this week get the reward.
void mailReward(Session& session, int64_t mail, List bands) {
    if (!session.role->player.rank_atk_count) return;
    const int64_t rank = rankOf(session, session.role->player.id);
    for (const List band : bands)
        if (rank >= band[0] && rank <= band[1])
            sendMail(session, mail, {std::to_string(rank)}, rollDrop(band[2], session.world.random));
}

void endDay(Session& session) { mailReward(session, DAILY_MAIL, g_tab<TAB_QualifyingReward>(1)->u_EveryDayReward); }

const On midnight(NewDay, endDay);
const On newSeason(NewWeek, [](Session& session) {
    endDay(session);
    mailReward(session, SEASON_MAIL, g_tab<TAB_QualifyingReward>(1)->u_EndReward);
    constexpr int64_t CHAMPIONS_TITLE = 5;
    if (session.role->player.rank_atk_count && rankOf(session, session.role->player.id) == 1)
        giveAppearance(session, OfTitle, CHAMPIONS_TITLE, WEEK);
    ladder(session).gains.clear();
    ladder(session).start = timeInWeek(session.now(), 0);
    session.role->player.rank_atk_count = session.role->player.rank_award_flag = 0;
});
const On veteran(Veteran, [](Session& session) { ladder(session).gains[session.role->player.id] = 720; });

const On revenge(Tick, [](Session& session) {
    Ladder& state = ladder(session);
    if (!state.avenger || session.now() < state.revengeAt) return;
    const Person own = self(session), rival = person(session, std::exchange(state.avenger, 0));
    const bool held = teamOf(session, own.id, ARENA_LINEUP).power() >= rival.power;
    score(session, rival, false, held, decidedMatch(FIGHT_TYPE_5000, rival.id, own.id, !held, ARENA_LINEUP));
    state.attacked = true;
    session.push(MSG_ARENA_RANK_BEATTACK_RESP{.rank = rankOf(session, own.id), .score = scoreOf(session, own.id)});
});

const Handler init([](Session& session, const MSG_ARENA_INIT_REQ&, MSG_ARENA_INIT_RESP& answer) {
    constexpr int64_t CHALLENGES_TO_SKIP = 20;
    const int64_t own = session.role->player.id;
    listBest(session, 3, answer);
    answer.rank = rankOf(session, own);
    answer.score = scoreOf(session, own);
    answer.start_time = timeInWeek(session.now(), 0);
    answer.praisednum = praises(session).today(session);
    answer.lineup = session.role->lineup(ARENA_LINEUP);
    answer.battlejump = ladder(session).challenges >= CHALLENGES_TO_SKIP;
    answer.beattacked = ladder(session).attacked;
});

const Handler list([](Session& session, const MSG_ARENA_RANK_LIST_REQ&, MSG_ARENA_RANK_LIST_RESP& answer) {
    listBest(session, 50, answer);
});

const Handler targets([](Session& session, const MSG_ARENA_RANK_TARGET_REQ&, MSG_ARENA_RANK_TARGET_RESP& answer) {
    ladder(session).rivals.clear();
    for (const Person& rival : peopleNear(session.serverid, self(session).power, 3, session.world.random())) {
        ladder(session).rivals.push_back(rival.id);
        answer.rodeo.push_back(rodeoOf(session, rival.id));
    }
});

const Handler look([](Session& session, const MSG_ARENA_RANK_LOOK_REQ& request, MSG_ARENA_RANK_LOOK_RESP& answer) {
    require(person(session, request.playerid), ERR_NO_RIVAL);
    const Team team = teamOf(session, request.playerid, ARENA_LINEUP);
    answer.rodeo = rodeoOf(session, request.playerid);
    answer.rank = rankOf(session, request.playerid);
    answer.score = answer.rodeo.score;
    answer.hero = team.heroes;
    answer.relieferid = team.line.relieferid;
});

const Handler challenge([](Session& session, const MSG_ARENA_RANK_CHALLENGE_REQ& request,
                           MSG_ARENA_RANK_CHALLENGE_RESP& answer) {
    player::Player& own = session.role->player;
    Ladder& state = ladder(session);
    require(own.lv >= OPENS_AT, ERR_LEVEL);
    require(std::count(state.rivals.begin(), state.rivals.end(), request.playerid), ERR_NO_RIVAL);
    if (own.rank_free_atk_num < vipAllowance(session, FREE_ARENA_CHALLENGES))
        own.rank_free_atk_num++;
    else
        session.pay({{ARENA_TICKET, 1}});
    own.rank_atk_count++;
    state.challenges++;
    state.avenger = request.playerid;
    state.revengeAt = session.now() + 5 * MINUTE;

    Fight fought =
        fight(session, FIGHT_TYPE_5000, ownSide(session), playerSide(session, request.playerid, ARENA_LINEUP));
    answer.old_def_score = scoreOf(session, request.playerid);
    score(session, person(session, request.playerid), true, fought.won, fought.id);
    if (fought.won) session.role->did(ArenaWin);
    answer.curr_def_score = scoreOf(session, request.playerid);
    answer.atk_score = scoreOf(session, own.id);
    answer.rank = rankOf(session, own.id);
    state.best = std::min(bestArenaRank(session), answer.rank);
    answer.award = session.give({{GOLD, 5000}, {ARENA_COIN, 30}});
    answer.data = std::move(fought.data);
});

const Handler box([](Session& session, const MSG_ARENA_RANK_REWARD_REQ& request, MSG_ARENA_RANK_REWARD_RESP& answer) {
    player::Player& own = session.role->player;
    const List boxes = g_tab<TAB_QualifyingReward>(1)->u_TimeReward;
    const size_t index = size_t(counted(request.index, int64_t(boxes.size())) - 1);
    const int64_t mark = int64_t(1) << index;
    require(own.rank_atk_count >= boxes[index][0] && !(own.rank_award_flag & mark));
    own.rank_award_flag |= mark;
    answer.award = session.giveDrop(boxes[index][1]);
});

const Handler records([](Session& session, const MSG_ARENA_RANK_LOG_REQ&, MSG_ARENA_RANK_LOG_RESP& answer) {
    answer.log.assign(ladder(session).log.rbegin(), ladder(session).log.rend());
    ladder(session).attacked = false;
});

const Handler praise([](Session& session, const MSG_ARENA_RANK_PRAISE_REQ& request,
                        MSG_ARENA_RANK_PRAISE_RESP& answer) {
    answer.award = praises(session).give(session, ranking(session), request.rank, PRAISE_RULE);
    answer.praisednum = praises(session).today(session);
});
}  // namespace

int64_t arenaRank(Session& session) { return rankOf(session, session.role->player.id); }
int64_t bestArenaRank(Session& session) { return ladder(session).best ? ladder(session).best : arenaRank(session); }
}  // namespace practice
