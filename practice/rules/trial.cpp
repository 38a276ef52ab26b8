// The trial on its open track, and the heroes that friends lend for it. A run's rewards are given at its end. Each
// level gives its reward once a day.
#include "practice/rules/trial.h"

#include "cache/TrialCache.h"
#include "frame/numbers.h"
#include "practice/rules.h"
#include "practice/rules/friends.h"
#include "practice/rules/lineups.h"
#include "practice/rules/mail.h"
#include "practice/rules/rankings.h"
#include "tables/adventure.h"
#include "tables/lineup.h"
#include "tables/local_data.h"
#include "tables/skill.h"

namespace practice {
namespace {
using namespace infinitetrial;
using namespace nfriend;
constexpr int64_t TRACK = 1, NEXT_TRACK = 2, RANKING = 8,
                  RUN_UP = 20;  // each day starts about 20 levels below the best one
constexpr int64_t RUN_MAIL = 2201, RANK_MAIL = 2202, LENDING_GOLD = 20000;
constexpr int64_t ERR_NO_RUN = 1015;

struct Trial {
    int64_t best = 0, start = 1, level = 1;  // `level` is the next one to fight
    int64_t settled = 0;                     // the last level that has paid today
    int64_t challenged = 0, running = 0, over = 0, skill = 0;
    Health shares;
    std::vector<int64_t> curhp, maxhp;
    int64_t lent = 0, lender = 0;  // the role's hero that it lends; the friend whose hero it has borrowed
    KEEP(best, start, level, settled, challenged, running, over, skill, shares, curhp, maxhp, lent, lender)
};

const Kept<Trial> trial("trial");
const Kept<battle::BattleData> lastBattle("trial battle");

// --- lent heroes ---

hero::Hero heroLentBy(Session& session, int64_t friendId) {
    const std::vector<hero::Hero> heroes = teamOf(session, friendId).heroes;
    if (heroes.empty()) return {};
    hero::Hero best = *std::min_element(heroes.begin(), heroes.end(), g_sort_table_max(&hero::Hero::fight));
    best.id = FIRST_GUEST + friendId;
    return best;
}

MSG_NFRIEND_LEASELIST_RESP leases(Session& session) {
    MSG_NFRIEND_LEASELIST_RESP list{.playertype = 1, .leaseheroid = trial(session).lent};
    for (const int64_t id : friendsOf(session))
        if (const hero::Hero hero = heroLentBy(session, id); hero.id)
            list.leaselist.push_back({.roleid = id,
                                      .name = person(session, id).name,
                                      .heroid = hero.id,
                                      .configid = hero.configid,
                                      .level = hero.lv,
                                      .power = hero.fight,
                                      .star = hero.star,
                                      .skinid = hero.skinid,
                                      .used = id == trial(session).lender});
    return list;
}

const OnGuests borrowed([](Session& session, int64_t lineuptype, std::vector<hero::Hero>& guests) {
    if (lineuptype == TRIAL_LINEUP && trial(session).lender)
        guests.push_back(heroLentBy(session, trial(session).lender));
});

const Handler listLeases([](Session& session, const MSG_NFRIEND_LEASELIST_REQ&, MSG_NFRIEND_LEASELIST_RESP& answer) {
    answer = leases(session);
});
const Handler borrow([](Session& session, const MSG_NFRIEND_SELECT_LEASEHERO_REQ& request,
                        MSG_NFRIEND_SELECT_LEASEHERO_RESP&) {
    int64_t& lender = trial(session).lender;
    if (!request.use) {  // when heroes are exchanged, this arrives after the new hero was taken
        if (lender == request.playerid) lender = 0;
        return;
    }
    require(friendsOf(session).count(request.playerid));
    int64_t strongest = 0;
    for (const hero::Hero& own : session.role->heroes) strongest = std::max(strongest, own.fight);
    constexpr int64_t MOST_POWER = 120;  // in percent of the role's strongest hero
    require(heroLentBy(session, request.playerid).fight * 100 <= strongest * MOST_POWER, ERR_POWER);
    lender = request.playerid;
});
const Handler lend([](Session& session, const MSG_NFRIEND_SETLEASELIST_REQ& request,
                      MSG_NFRIEND_SETLEASELIST_RESP& answer) {
    require(!trial(session).lent);
    trial(session).lent = session.role->ownHero(request.heroid).id;
    answer.award = session.give({{GOLD, LENDING_GOLD}});
});

// --- runs ---

Amounts settle(Session& session) {
    Trial& own = trial(session);
    Amounts gains;
    for (int64_t level = std::max(own.settled + 1, own.start); level < own.level; level++) {
        gains += rollDrop(getEndlessLevelData(TRACK, level)->EveryDayReward, session.role->random);
        own.settled = level;
    }
    return gains;
}

std::vector<ranking::Ranker> rankingOf(Session& session) {
    return rankAmongPeople(
        session, [](const Person& who) { return who.stage * 4 / 5; }, trial(session).best);
}

void mailRankReward(Session& session) {
    constexpr int64_t UNLISTED = 101;
    int64_t place = UNLISTED;
    for (const ranking::Ranker& one : rankingOf(session))
        if (one.id == session.role->player.id) place = one.index;
    for (const List band : g_tab<TAB_EndlessReward>(TRACK)->u_RewardDrop)
        if (int64_t(band[0]) <= place && place <= int64_t(band[1]))
            sendMail(session, RANK_MAIL, {std::to_string(trial(session).best)},
                     rollDrop(band[2], session.role->random));
}

void beginDay(Session& session) {
    constexpr int64_t STRETCH = 5;  // levels between two choices of a bonus
    const int64_t best = trial(session).best, start = std::max<int64_t>(best - RUN_UP, 0) / STRETCH * STRETCH + 1;
    trial(session) = {.best = best, .start = start, .level = start};
}

void noteHealth(Session& session, const Side& side) {
    Trial& own = trial(session);
    for (const auto& [id, share] : side.shares()) own.shares[id] = share;
    constexpr size_t PLACES = 9;
    own.curhp.assign(PLACES, 0);
    own.maxhp.assign(PLACES, 0);
    for (const Combatant& one : side.fighters)
        if (const size_t slot = size_t(one.warrior.position); slot) {
            own.curhp[slot - 1] = one.warrior.curr_hp;
            own.maxhp[slot - 1] = one.warrior.max_hp;
        }
}

const On endDay(NewDay, [](Session& session) {
    if (const Amounts piled = settle(session); !piled.empty()) sendMail(session, RUN_MAIL, {}, piled);
    if (trial(session).best) mailRankReward(session);
    beginDay(session);
    if (session.inScene) session.push(leases(session));
});
const On veteran(Veteran, [](Session& session) {
    trial(session).best = 320;
    beginDay(session);
});
const OnRanking ranks([](Session& session, int64_t type, std::optional<std::vector<ranking::Ranker>>& list) {
    if (type == RANKING) list = rankingOf(session);
});

const Handler open([](Session& session, const MSG_INFINITETRIAL_OPEN_REQ&, MSG_INFINITETRIAL_OPEN_RESP& answer) {
    const Trial& own = trial(session);
    answer.infinitelist = {{.ctype = TRACK,
                            .curchapterid = own.level,
                            .maxchapterid = own.best,
                            .rewardchapterid = own.settled,
                            .initchapterid = own.start,
                            .first = !own.challenged}};
    answer.ctype = own.running ? TRACK : 0;
    answer.over = own.over;
    answer.curhp = own.curhp;
    answer.maxhp = own.maxhp;
    answer.play = own.running && !own.over;
    if (answer.play) answer.data = lastBattle(session);
    if (own.skill) answer.skillids = {own.skill};
    answer.nexttype = NEXT_TRACK;
    answer.nexttypetime = dayStart(session.now(), 1);
});
const Handler pick([](Session& session, const MSG_INFINITETRIAL_CHOSESKILL_REQ& request,
                      MSG_INFINITETRIAL_CHOSESKILL_RESP&) {
    const List pool = g_tab<TAB_EndlessChose>(1)->u_Skillid;
    require(request.skillids.size() == 1 &&
            std::any_of(pool.begin(), pool.end(), [&](int64_t id) { return id == request.skillids[0]; }));
    trial(session).skill = request.skillids[0];
});
const Handler challenge([](Session& session, const MSG_INFINITETRIAL_CHALLENGE_REQ& request,
                           MSG_INFINITETRIAL_CHALLENGE_RESP& answer) {
    require(request.ctype == TRACK, ERR_STAGE_CLOSED);
    require(session.role->player.lv >= g_tab<TAB_Adventure>(TRIAL_MODE)->OpenLv, ERR_LEVEL);
    Trial& own = trial(session);
    if (request.reset) {
        if (const Amounts piled = settle(session); !piled.empty()) sendMail(session, RUN_MAIL, {}, piled);
        own.level = own.start;
        own.shares = {};
        own.challenged = own.running = 1;
        own.over = 0;
    }
    require(own.running && !own.over, ERR_NO_RUN);

    const auto row = getEndlessLevelData(TRACK, own.level);
    Side side = sideWithGuests(session, TRIAL_LINEUP);
    const int64_t bonus = 5 * g_tab<TAB_Skill>(own.skill)->Quality;  // of the chosen skill, in percent
    side.scale(100 + bonus).startWithShares(own.shares);
    const Fight fought =
        fight(session, row->FightGround, side, monsterSide(row->u_Monster.pairs(), row->Formationid, row->s_Name));
    noteHealth(session, fought.own);
    if (fought.won) own.best = std::max(own.best, own.level++);
    own.over = !fought.won || !getEndlessLevelData(TRACK, own.level);
    if (own.over) answer.award = session.give(settle(session));

    answer.data = lastBattle(session) = fought.data;
    answer.ctype = TRACK;
    answer.over = own.over;
    answer.chapterid = own.level;
    answer.maxchapterid = own.best;
    answer.rewardchapterid = own.settled;
    answer.curhp = own.curhp;
    answer.maxhp = own.maxhp;
});
const Handler stop([](Session& session, const MSG_INFINITETRIAL_CANCElCHALLENGE_REQ&,
                      MSG_INFINITETRIAL_CANCElCHALLENGE_RESP& answer) {
    Trial& own = trial(session);
    answer.award = session.give(settle(session));
    own.running = 0;
    own.over = 1;
    own.curhp = own.maxhp;
    answer.ctype = TRACK;
    answer.chapterid = own.level;
    answer.rewardchapterid = own.settled;
});
}  // namespace

int64_t bestTrialLevel(Session& session) { return trial(session).best; }
}  // namespace practice
