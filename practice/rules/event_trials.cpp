// The awakening trial and the cross-server trial.
#include "frame/numbers.h"
#include "practice/exhibition.h"
#include "practice/rules/games.h"
#include "tables/activity.h"
#include "tables/drop.h"
#include "tables/fight.h"
#include "tables/hero.h"
#include "tables/lineup.h"
#include "tables/monster.h"

using namespace activity;

namespace practice {
namespace {
// A chapter ends `Time` hours after the start of the run, even if it isn't beaten.
namespace awakening {
constexpr int64_t KIND = activities::AwakeningTrial, BOSSES = 3, REWARD_WAITS = 0, FINISHED = 4;

struct Progress {
    int64_t gmid = 0, chapter = 0, boss = 1;
    std::map<int64_t, ChapterChallengeLog> victories;  // by boss
    KEEP(gmid, chapter, boss, victories)
};

const Kept<Progress> kept("awakening");

int64_t endOf(const Activity& act, const TAB_ExtremeTraining& chapter) {
    return std::min(act.start + chapter.Time * HOUR, act.end);
}

Progress& current(const Activity& act) {
    const auto left = g_tabSrc<TAB_ExtremeTraining>(
        [&](const TAB_ExtremeTraining& row) { return act.session.now() < endOf(act, row); });
    const int64_t chapter = left.empty() ? int64_t(g_tabSrc<TAB_ExtremeTraining>().size()) : left[0]->id;
    Progress& own = stateOf(kept, act);
    if (own.chapter != chapter) own = {act.gmid, chapter};
    return own;
}

// Chapters end at midnight. An unclaimed prize then comes by mail, even if the activity is over.
const On newDay(NewDay, [](Session& session) {
    if (kept(session).boss != REWARD_WAITS) return;
    kept(session).boss = FINISHED;
    for (const ActivityPlan& plan : activityPlans())
        if (plan.data.activityid == KIND) mailPrizes({session, plan}, pairsOf(plan.file["prizes"]));
});

Side bossOf(const TAB_ExtremeTraining& chapter, int64_t boss) {
    const size_t place = size_t(boss - 1);
    const int64_t shown = chapter.u_ShowMonster[place];
    const auto hero = g_tab<TAB_Hero>(shown);
    return monsterSide(chapter.u_Monster[place].pairs(), chapter.Formationid,
                       hero ? hero->s_Name : g_tab<TAB_Monster>(shown)->s_Name);
}

ChapterChallengeLog logOf(Session& session, const Person& who, int64_t battleid) {
    auto log = card<ChapterChallengeLog>(session, who);
    log.battleid = battleid;
    log.create_time = session.now();
    return log;
}

std::vector<ChapterChallengeLog> logsOf(Session& session, const Progress& own, int64_t boss) {
    std::vector<ChapterChallengeLog> logs;
    if (own.victories.count(boss)) logs.push_back(own.victories.at(boss));
    const std::vector<Person>& others = people(session.serverid);
    for (size_t i = 0; i < 3 && !others.empty(); i++) {
        const Person& who = others[size_t(own.chapter * 9 + boss * 3) + i];
        logs.push_back(logOf(session, who, exhibition(FIGHT_TYPE_8000, who.id, own.chapter * 10 + boss)));
    }
    return logs;
}

const OnExhibitionFoe onBoss([](int64_t ground, int64_t chapterAndBoss, ExhibitionFoe& foe) {
    if (ground == FIGHT_TYPE_8000)
        foe = {bossOf(*g_tab<TAB_ExtremeTraining>(chapterAndBoss / 10), chapterAndBoss % 10), true};
});

const Handler info([](Session& session, const MSG_ACTIVITY_EXTREMETRAINING_REQ&,
                      MSG_ACTIVITY_EXTREMETRAINING_RESP& answer) {
    const auto act = runningActivity(session, KIND);
    if (!act) return;
    const Progress& own = current(*act);
    answer = {
        .chapterid = own.chapter, .bossindex = own.boss, .rewardflag = own.boss == FINISHED, .sinfo = act->sinfo()};
    for (const TAB_ExtremeTraining& row : g_tabSrc<TAB_ExtremeTraining>())
        for (int64_t boss = 1; boss <= BOSSES; boss++) {
            answer.chapterlist.push_back({.chapterid = row.id,
                                          .bossindex = boss,
                                          .endimte = endOf(*act, row),
                                          .reward = linesOf(g_getRewardByDropId(row.u_ResDrop[size_t(boss - 1)]))});
            if (row.id == own.chapter) answer.chapterlist.back().logs = logsOf(session, own, boss);
        }
});
const Handler challenge([](Session& session, const MSG_ACTIVITY_EXTREMETRAINING_CHALLENGE_REQ&,
                           MSG_ACTIVITY_EXTREMETRAINING_CHALLENGE_RESP& answer) {
    Progress& own = current(playedGame(session, KIND));
    require(own.boss >= 1 && own.boss <= BOSSES, ERR_STAGE_CLOSED);
    const auto row = g_tab<TAB_ExtremeTraining>(own.chapter);
    Fight fought = fight(session, FIGHT_TYPE_8000, ownSide(session, AWAKENING_LINEUP), bossOf(*row, own.boss));
    if (fought.won) {
        answer.award = session.giveDrop(row->u_ResDrop[size_t(own.boss - 1)]);
        own.victories[own.boss] = logOf(session, self(session), fought.id);
        own.boss = own.boss == BOSSES ? REWARD_WAITS : own.boss + 1;
    }
    answer.data = std::move(fought.data);
    answer.chapterid = own.chapter;
    answer.bossindex = own.boss;
});
const Handler reward([](Session& session, const MSG_ACTIVITY_EXTREMETRAINING_GETREWARD_REQ&,
                        MSG_ACTIVITY_EXTREMETRAINING_GETREWARD_RESP& answer) {
    const Activity act = playedGame(session, KIND);
    Progress& own = current(act);
    require(std::exchange(own.boss, FINISHED) == REWARD_WAITS, ERR_NOT_REACHED);
    answer = {.chapterid = own.chapter,
              .bossindex = FINISHED,
              .rewardflag = 1,
              .award = session.give(pairsOf(act.plan.file["prizes"]))};
});
}  // namespace awakening

// The best battle against each boss counts. In the file, `rule` has the boxes for a number of battles, `rank` the
// rewards by rank, which are mailed after the end, and `cleared` the first-clear reward of each level.
namespace cross_server {
constexpr int64_t KIND = activities::ServerTrial, BOSSES = 3, DAILY = 5, RIVALS = 49, DAMAGE_PER_POINT = 2000;

struct Best {
    int64_t beaten = 0, hurt = 0, battleid = 0;
    std::vector<battle::NoteItem> notes;
    KEEP(beaten, hurt, battleid, notes)
};

struct Trial {
    int64_t gmid = 0, day = 0, used = 0, fought = 0, boxes = 0;
    int64_t unpaidUntil = 0;  // end of the run, while its rank reward is still to be paid; else 0
    std::map<int64_t, Best> bosses;
    KEEP(gmid, day, used, fought, boxes, unpaidUntil, bosses)
};

const Kept<Trial> kept("cross-server trial");

int64_t pointsFor(int64_t hurt) { return (hurt + DAMAGE_PER_POINT - 1) / DAMAGE_PER_POINT; }

RankData entryOf(Session& session, const Person& who, int64_t hurt, int64_t battleid) {
    auto entry = card<RankData>(session, who);
    entry.playername = who.name;
    entry.hurt = hurt;
    entry.value = pointsFor(hurt);
    entry.battleid = battleid;
    return entry;
}

// The ranking for one boss, or with 0 for all together.
std::vector<RankData> ranking(Session& session, const Trial& own, int64_t boss) {
    std::vector<RankData> list;
    RankData mine = entryOf(session, self(session), 0, 0);
    for (const auto& [group, best] : own.bosses) {
        if (boss && group != boss) continue;
        mine.hurt += best.hurt;
        mine.value += pointsFor(best.hurt);
        if (boss) {
            mine.battleid = best.battleid;
            mine.note = best.notes;
        }
    }
    if (mine.hurt > 0) list.push_back(mine);
    for (int64_t i = 0; i < RIVALS; i++) {
        const std::vector<Person>& server = people(i % SERVERS + 1);
        const Person& who = server[size_t(i * 3)];
        list.push_back(entryOf(session, who, who.power * (boss ? 3 + boss : 15),
                               exhibition(FIGHT_TYPE_10000, who.id, std::max<int64_t>(boss, 1))));
    }
    std::stable_sort(list.begin(), list.end(), g_sort_table_max(&RankData::value));
    for (size_t i = 0; i < list.size(); i++) list[i].rank = int64_t(i) + 1;
    return list;
}

const OnExhibitionFoe onBoss([](int64_t ground, int64_t group, ExhibitionFoe& foe) {
    if (ground != FIGHT_TYPE_10000) return;
    const auto levels = g_tabSrc<TAB_Trial>([group](const TAB_Trial& row) { return row.GroupId == group; });
    if (!levels.empty()) foe.side = monsterSide(levels.back()->u_MonsterId.pairs(), levels.back()->Formationid);
});

RankData standing(Session& session, const Trial& own) {  // the role's entry, with `rank` in percent
    for (RankData entry : own.fought ? ranking(session, own, 0) : std::vector<RankData>())
        if (entry.playerid == session.role->player.id) {
            entry.rank = entry.rank * 100 / (RIVALS + 1);
            return entry;
        }
    return {};
}

void payBand(Session& session) {
    Trial& own = kept(session);
    if (!own.unpaidUntil || session.now() < own.unpaidUntil) return;
    own.unpaidUntil = 0;
    const int64_t percent = standing(session, own).rank;
    for (const ActivityPlan& plan : activityPlans())
        for (const Rule& band : plan.data.rank)
            if (plan.data.activityid == KIND && percent && percent <= conditionOf(band))
                return mailPrizes({session, plan}, amountsOf(band.award));
}

Trial& today(const Activity& act) {
    payBand(act.session);
    Trial& own = stateOf(kept, act);
    if (std::exchange(own.day, act.openday) != act.openday) own.used = 0;
    return own;
}

const On newDay(NewDay, payBand);
const OwnActivity game({.activityid = KIND, .claim = noClaims});

const Handler info([](Session& session, const MSG_ACTIVITY_TRIAL_REQ&, MSG_ACTIVITY_TRIAL_RESP& answer) {
    const auto act = runningActivity(session, KIND);
    if (!act) return;
    Trial own = today(*act);
    answer = {.remaincount = own.used,
              .count = DAILY,
              .sinfo = act->sinfo(),
              .myrank = standing(session, own),
              .boxmark = own.boxes,
              .totalcount = own.fought};
    for (const Rule& band : act->plan.data.rank)
        answer.rankreward.push_back(
            {.id = band.index, .rankmax = conditionOf(band), .rankmin = 0, .award = band.award});
    for (const Rule& box : act->plan.data.rule)
        answer.boxlist.push_back({.pos = box.index, .score = conditionOf(box), .rewardid = 0, .award = box.award});
    for (int64_t group = 1; group <= BOSSES; group++) {
        answer.bosslist.push_back({.groupid = group,
                                   .difficulty = own.bosses[group].beaten,
                                   .worldlv = worldLevel(session.world, session.serverid)});
        for (const Value& level : act->plan.file["cleared"].items())
            answer.bosslist.back().rewardlist.push_back({.rewardid = 0, .reward = linesOf(pairsOf(level))});
    }
    answer.previewreward = act->plan.data.rank[0].award;
});
const Handler challenge([](Session& session, const MSG_ACTIVITY_TRIALCHALLENGE_REQ& request,
                           MSG_ACTIVITY_TRIALCHALLENGE_RESP& answer) {
    const Activity act = playedGame(session, KIND);
    Trial& own = today(act);
    Best& best = own.bosses[counted(request.groupid, BOSSES)];
    require(++own.used <= DAILY, ERR_SOLD_OUT);
    const int64_t level = worldLevel(session.world, session.serverid);
    const auto rows = g_tabSrc<TAB_Trial>([&](const TAB_Trial& row) {
        return row.GroupId == request.groupid && row.Difficulty == best.beaten + 1 &&
               level <= row.u_WorldLevelAverage[1];
    });
    require(!rows.empty(), ERR_STAGE_CLOSED);
    const Fight fought = fight(session, FIGHT_TYPE_10000, ownSide(session),
                               monsterSide(rows[0]->u_MonsterId.pairs(), rows[0]->Formationid));
    answer = {.groupid = request.groupid,
              .data = fought.data,
              .score = pointsFor(fought.damage),
              .lastscore = pointsFor(best.hurt),
              .hurt = fought.damage,
              .remaincount = own.used,
              .totalcount = ++own.fought};
    own.unpaidUntil = act.end;
    if (fought.damage > best.hurt) best = {best.beaten, fought.damage, fought.id, fought.data.notes};
    if (fought.won) answer.award = session.give(pairsOf(act.plan.file["cleared"][int(best.beaten++)]));
});
// Nothing to save: in the practice game every battle counts at once.
const Handler save([](Session& session, const MSG_ACTIVITY_TRIAL_SAVE_REQ& request,
                      MSG_ACTIVITY_TRIAL_SAVE_RESP& answer) {
    const Trial& own = today(runningGame(session, KIND));
    answer = {.save = request.save, .remaincount = own.used, .totalcount = own.fought};
});
const Handler ranks([](Session& session, const MSG_ACTIVITY_TRIAL_RANK_REQ& request,
                       MSG_ACTIVITY_TRIAL_RANK_RESP& answer) {
    answer.ranktype = counted(request.ranktype, BOSSES + 1);
    answer.ranklist = ranking(session, today(runningGame(session, KIND)), request.ranktype - 1);
});
const Handler box([](Session& session, const MSG_ACTIVITY_TRIAL_BOX_REQ& request, MSG_ACTIVITY_TRIAL_BOX_RESP& answer) {
    const Activity act = playedGame(session, KIND);
    Trial& own = today(act);
    answer.award = openBox(act, request.pos, own.fought, own.boxes);
    answer.pos = request.pos;
    answer.boxmark = own.boxes;
});
}  // namespace cross_server
}  // namespace
}  // namespace practice
