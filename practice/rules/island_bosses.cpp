// The dimensional boss, where the damage of a day counts, and the daily mythic boss with three difficulties.
#include "cache/MazeCache.h"
#include "practice/exhibition.h"
#include "practice/rules.h"
#include "practice/rules/mail.h"
#include "practice/rules/rankings.h"
#include "practice/rules/vip.h"
#include "proto/boss.h"
#include "proto/dimensional.h"
#include "tables/fight.h"
#include "tables/island.h"
#include "tables/lineup.h"
#include "tables/player.h"

using namespace dimensional;

namespace practice {
namespace {
constexpr int64_t FREE_ATTEMPTS = 2, DAMAGE_RANK = 13;
constexpr int64_t RANK_MAIL = 1501, DAMAGE_MAIL = 1502, LUCKY_MAIL = 1503;
constexpr int64_t GROWTH = 10, ROUNDS_TO_LIVE = 10;  // percent per round; rounds, as the fight's caption says

struct Raid {
    int64_t attempts = FREE_ATTEMPTS, bought = 0;
    int64_t last = 0, best = 0, total = 0;  // damage of battles
    KEEP(attempts, bought, last, best, total)
};

const Kept<Raid> raid("dimensional boss");

const TAB_BossLevel& bossOf(Session& session) {
    const int64_t level = session.role->player.lv;
    const auto all = g_tabSrc<TAB_BossLevel>();
    for (const TAB_BossLevel& boss : all)
        if (level <= boss.u_Lv[1]) return boss;
    require(all.size());
    return all[all.size() - 1];
}

int64_t damageBy(const Person& who) {
    constexpr int64_t PER_POWER = 3;  // damage of two attempts together
    return who.lv >= g_tab<TAB_Island>(ReverseMode)->OpenLv ? who.power * PER_POWER : 0;
}

int64_t damageOfServer(Session& session) {
    int64_t sum = raid(session).total;
    for (const Person& who : people(session.serverid)) sum += damageBy(who);
    return sum;
}

int64_t placeOf(Session& session) {
    const auto all = people(session.serverid);
    return 1 + std::count_if(all.begin(), all.end(),
                             [&](const Person& who) { return damageBy(who) >= raid(session).total; });
}

// Mails the rewards of a role that has taken part: by its rank, by the damage of the whole server, and with a chance of
// one in ten a lucky prize.
void payOut(Session& session) {
    if (!raid(session).total) return;
    constexpr uint64_t LUCKY = 10;
    if (session.world.random() % LUCKY == 0)
        sendMail(session, LUCKY_MAIL, {}, rollDrop(bossOf(session).KoiReward, session.world.random));
    const int64_t place = placeOf(session);
    for (const List band : bossOf(session).u_EndReward)
        if (place >= band[0] && place <= band[1])
            sendMail(session, RANK_MAIL, {std::to_string(place)}, rollDrop(band[2], session.world.random));
    constexpr int64_t MYRIAD = 10000;
    int64_t reward = 0;
    for (const TAB_BossLevelReward& goal : g_tabSrc<TAB_BossLevelReward>())
        if (goal.id * MYRIAD < damageOfServer(session)) reward = goal.Reward;
    if (reward) sendMail(session, DAMAGE_MAIL, {}, rollDrop(reward, session.world.random));
}

Raid& openRaid(Session& session) {
    const auto gate = g_tab<TAB_Island>(ReverseMode);
    require(session.role->player.lv >= gate->OpenLv, ERR_LEVEL);
    require(serverDay(session.world, session.serverid) >= gate->SeverTime && isBossTime(session.now()),
            ERR_STAGE_CLOSED);
    return raid(session);
}

template <class Answer>
void strike(Session& session, int64_t damage, Answer& answer) {
    Raid& own = openRaid(session);
    require(own.attempts-- > 0, ERR_NO_ATTEMPTS);
    own.last = damage;
    own.best = std::max(own.best, damage);
    answer.sumhurt = own.total += damage;
    answer.serversumhurt = damageOfServer(session);
    answer.rank = placeOf(session);
    answer.award = session.giveDrop(bossOf(session).EveryReward);
}
}  // namespace

static const On newDay(NewDay, [](Session& session) {
    payOut(session);
    raid(session) = {};
});

static const Handler state([](Session& session, const MSG_DIMENSIONAL_OPEN_REQ&, MSG_DIMENSIONAL_OPEN_RESP& answer) {
    const Raid& own = raid(session);
    answer = {.bossindex = bossOf(session).id,
              .fightnum = own.attempts,
              .buynum = own.bought,
              .serversumhurt = damageOfServer(session),
              .lasthust = own.last};
});

static const Handler attack([](Session& session, const MSG_DIMENSIONAL_ACK_REQ&, MSG_DIMENSIONAL_ACK_RESP& answer) {
    const TAB_BossLevel& boss = bossOf(session);
    Side foe = monsterSide(boss.u_Monster.pairs(), boss.Formationid);
    foe.growth = GROWTH;
    foe.deadlyAfter = ROUNDS_TO_LIVE;
    Fight fought = fight(session, boss.FightGround, ownSide(session, DIMENSION_BOSS_LINEUP), std::move(foe));
    strike(session, fought.damage, answer);
    answer.curhurt = fought.damage;
    answer.data = std::move(fought.data);
});

static const Handler sweep([](Session& session, const MSG_DIMENSIONAL_AUTO_REQ& request,
                              MSG_DIMENSIONAL_AUTO_RESP& answer) {
    require(request.count == 1);
    answer.lasthust = openRaid(session).last;
    require(answer.lasthust > 0, ERR_NOT_REACHED);
    strike(session, answer.lasthust, answer);
    answer.fightnum = raid(session).attempts;
});

static const Handler buy([](Session& session, const MSG_DIMENSIONAL_BUY_REQ& request, MSG_DIMENSIONAL_BUY_RESP&) {
    Raid& own = openRaid(session);
    require(request.count == 1 && own.bought < vipAllowance(session, BOUGHT_DIMENSION_ATTEMPTS), ERR_NO_ATTEMPTS);
    session.pay({{DIAMONDS, purchasePrice(DIMENSION_BOSS_PRICES, own.bought++)}});
    own.attempts++;
});

static const OnRanking byDamage([](Session& session, int64_t type, std::optional<std::vector<ranking::Ranker>>& board) {
    if (type != DAMAGE_RANK) return;
    board = rankAmongPeople(session, damageBy, raid(session).total);
    for (ranking::Ranker& one : *board)
        one.param2 = one.id == session.role->player.id ? raid(session).best : one.param * 3 / 5;
});

static const Kept<int64_t> mythicKind("mythic boss");  // the day's BossId

static void chooseMythicBoss(Session& session) {
    session.role->player.boss_process = 0;
    mythicKind(session) = 1;
    for (const TAB_MythBoss& row : g_tabSrc<TAB_MythBoss>())  // the strongest boss that the player can beat
        if (row.Difficulty == 1 && row.FightValueRecommend <= session.role->player.fightpower)
            mythicKind(session) = std::max(mythicKind(session), row.BossId);
}

static const On mythicReset(NewDay, chooseMythicBoss), mythicVeteran(Veteran, chooseMythicBoss);

// Today's boss in each difficulty, the easiest first.
static std::vector<const TAB_MythBoss*> mythicBosses(const Session& session) {
    std::vector<const TAB_MythBoss*> offered;
    for (const TAB_MythBoss& row : g_tabSrc<TAB_MythBoss>())
        if (row.BossId == std::max<int64_t>(mythicKind(session), 1) && row.Difficulty == int64_t(offered.size()) + 1)
            offered.push_back(&row);
    return offered;
}

// The boss has the recommended power. Five heroes with this power nearly always beat it.
static Side mythicSide(const TAB_MythBoss& row) {
    constexpr int64_t STRENGTH = 40;  // percent of the strength that monsters of this power have
    std::vector<List::Pair> monsters = row.u_Monster.pairs();
    for (List::Pair& one : monsters) one.count++;  // this table numbers the slots from 0, where most bosses stand
    Side side = monsterSide(monsters);
    require(!side.fighters.empty(), ERR_NO_BATTLE);
    side.growth = GROWTH;
    side.handicap(row.FightValueRecommend * STRENGTH / std::max<int64_t>(side.power(), 1));
    side.fighters[0].warrior.battlepower += row.FightValueRecommend - side.power();
    return side;
}

// Each difficulty lists three victories of players with about its power.
static const Handler mythic([](Session& session, const boss::MSG_BOSS_INFO_REQ&, boss::MSG_BOSS_INFO_RESP& answer) {
    answer.reset_time = dayStart(session.now(), 1);
    for (const TAB_MythBoss* row : mythicBosses(session)) {
        boss::Boss& offered = answer.boss.emplace_back(boss::Boss{.configid = row->id});
        for (const Person& who : peopleNear(session.serverid, row->FightValueRecommend, 3, uint64_t(row->id))) {
            offered.note.push_back(card<boss::Note>(session, who));
            offered.note.back().battleid = exhibition(FIGHT_TYPE_6002, who.id, row->id);
        }
    }
});
static const OnExhibitionFoe mythicFoe([](int64_t ground, int64_t boss, ExhibitionFoe& foe) {
    const auto row = g_tab<TAB_MythBoss>(boss);
    if (ground == FIGHT_TYPE_6002 && row) foe = {mythicSide(*row), true};
});

static Side partyOf(Session& session, const std::vector<int64_t>& heroids) {
    constexpr size_t MOST = 5;
    require(heroids.size() <= MOST);
    std::set<int64_t> kinds;
    for (const int64_t id : heroids) require(kinds.insert(session.role->ownHero(id).configid).second);
    return teamSide(session, self(session), teamOf(*session.role, {.formationid = 1, .heroid = heroids}));
}

static const Handler fightMythic([](Session& session, const boss::MSG_BOSS_CHALLENGE_REQ& request,
                                    boss::MSG_BOSS_CHALLENGE_RESP& answer) {
    Role& role = *session.role;
    const auto bosses = mythicBosses(session);
    require(size_t(role.player.boss_process) < bosses.size(), ERR_NO_ATTEMPTS);
    const TAB_MythBoss& row = *bosses[size_t(role.player.boss_process)];
    Fight fought = fight(session, row.FightGround, partyOf(session, request.hero), mythicSide(row));
    answer.data = std::move(fought.data);
    if (!fought.won) return;
    role.player.boss_process++;
    answer.award = session.give(row.u_ShowDrop.pairs());
});
}  // namespace practice
