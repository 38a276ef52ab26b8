// The guild copy: a series of bosses that all members fight together. A boss keeps its damage.
#include "frame/numbers.h"
#include "practice/exhibition.h"
#include "practice/rules.h"
#include "practice/rules/guild.h"
#include "practice/rules/guild_battles.h"
#include "practice/rules/mail.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/guild.h"
#include "tables/lineup.h"
#include "tables/player.h"

using namespace faction;

namespace practice {
namespace {
constexpr int64_t ERR_BONUS_FULL = 3320, ERR_NOT_FOUGHT = 3321, ERR_PRAISED = 3322;
constexpr int64_t BONUS = 2, RANK_MAIL = 10, KILL_MAIL = 11;
constexpr int64_t TURN = 2 * HOUR;  // time between two attacks of computer members
constexpr size_t KEPT_STAGES = 5;

struct Copy {
    int64_t damage = 0;                             // damage to the current boss
    std::map<int64_t, std::vector<LevelLog>> logs;  // by stage, highest sum first; `hurt` is the best battle's damage
    int64_t bonus = 0, bonusEnds = 0;
    int64_t livedUntil = 0;
    std::map<int64_t, int64_t> praise;  // by member
    KEEP(damage, logs, bonus, bonusEnds, livedUntil, praise)
};

struct CopyDay {
    int64_t challenges = 0, purchases = 0;  // used and bought today
    std::set<int64_t> praised;
    KEEP(challenges, purchases, praised)
};

struct CopyWatch {
    int64_t nextTurn = 0;  // 0 until the client has asked for a stage, or a day has begun
};

const Kept<Copy> copies("guildCopy");
const Kept<CopyDay> today("guildCopyDay");

int64_t challengesLeft(Session& session) {
    return globalValue(GUILD_COPY_CHALLENGES) + today(session).purchases - today(session).challenges;
}

int64_t purchasesLeft(Session& session) { return globalValue(GUILD_COPY_PURCHASES) - today(session).purchases; }
int64_t bonusInForce(Session& session) { return session.now() < copies(session).bonusEnds ? copies(session).bonus : 0; }

Side bossOf(int64_t stage) {
    const auto row = g_tab<TAB_GuildLevel>(stage);
    return monsterSide(row->u_Monster.pairs(), row->Formationid);
}

int64_t fullHealth(int64_t stage) {
    int64_t health = 0;
    for (const Combatant& monster : bossOf(stage).fighters) health += monster.warrior.max_hp;
    return health;
}

int64_t healthLeft(Session& session) { return fullHealth(guildOf(session).stage) - copies(session).damage; }

Side woundedBoss(Session& session) {
    Side boss = bossOf(guildOf(session).stage);
    int64_t damage = copies(session).damage;
    for (Combatant& monster : boss.fighters) {
        const int64_t taken = std::min(damage, monster.warrior.curr_hp);
        monster.warrior.curr_hp -= taken;
        damage -= taken;
    }
    return boss;
}

LevelLog* entryOf(Session& session, int64_t stage, int64_t playerid) {
    for (LevelLog& entry : copies(session).logs[stage])
        if (entry.playerid == playerid) return &entry;
    return nullptr;
}

Level stageRecord(Session& session, int64_t stage) {
    Copy& copy = copies(session);
    Level record{.levelid = stage};
    constexpr int64_t KILLED = 10000;
    const int64_t current = guildOf(session).stage;
    if (stage <= current) record.progress = stage < current ? KILLED : divided(copy.damage * KILLED, fullHealth(stage));
    if (copy.logs.count(stage)) record.loglist = copy.logs[stage];
    for (LevelLog& entry : record.loglist) {
        entry.praise = copy.praise[entry.playerid];
        entry.praised = int64_t(today(session).praised.count(entry.playerid));
    }
    return record;
}

void pushStage(Session& session, int64_t fought) {
    const int64_t stage = guildOf(session).stage;
    session.push(MSG_FACTION_LEVEL_UPDATE_RESP{.levelid = stage,
                                               .curlevel = stageRecord(session, fought),
                                               .curhp = healthLeft(session),
                                               .maxhp = fullHealth(stage)});
}

void mailRewards(Session& session, const TAB_GuildLevel& stage, int64_t killer) {
    const std::string name(stage.s_Name);
    const int64_t me = session.role->player.id;
    if (killer == me) sendMail(session, KILL_MAIL, {name}, rollDrop(stage.u_Drop[1], session.role->random));
    const LevelLog* const own = entryOf(session, stage.id, me);
    if (!own) return;
    const int64_t place = own - copies(session).logs[stage.id].data() + 1;
    for (const List band : stage.u_RewardDrop)
        if (place >= int64_t(band[0]) && place <= int64_t(band[1]))
            sendMail(session, RANK_MAIL, {name, std::to_string(place)}, rollDrop(band[2], session.role->random));
}

void killBoss(Session& session, const Person& killer, int64_t time) {
    const TAB_GuildLevel& stage = *g_tab<TAB_GuildLevel>(guildOf(session).stage++);
    mailRewards(session, stage, killer.id);
    addGuildLog(session, LOG_COPY, killer.name + "击败了#C(#0E8A54)" + std::string(stage.s_Name) + "的首领", time);
    Copy& copy = copies(session);
    copy.damage = 0;
    while (copy.logs.size() > KEPT_STAGES) copy.logs.erase(copy.logs.begin());
}

struct Blow {
    int64_t damage = 0, battleid = 0;  // battleid 0: a sweep
    std::vector<battle::NoteItem> notes = {};
};

// Adds a member's attack to the log. Returns the damage that the boss has taken.
int64_t strike(Session& session, const Person& member, const Blow& blow, int64_t time) {
    const int64_t stage = guildOf(session).stage, damage = std::min(blow.damage, healthLeft(session));
    std::vector<LevelLog>& log = copies(session).logs[stage];
    LevelLog* entry = entryOf(session, stage, member.id);
    if (!entry) entry = &log.emplace_back(card<LevelLog>(session, member));
    entry->levelid = stage;
    entry->hurtsum += damage;
    if (blow.battleid) {
        entry->battleid = blow.battleid;
        entry->note = blow.notes;
    }
    entry->hurt = std::max(entry->hurt, damage);
    std::stable_sort(log.begin(), log.end(),
                     [](const LevelLog& a, const LevelLog& b) { return a.hurtsum > b.hurtsum; });
    copies(session).damage += damage;
    if (healthLeft(session) <= 0) killBoss(session, member, time);
    return damage;
}

// The attack of a computer member. Its damage is limited, so that most of the boss is left to the player.
Blow blowOf(Session& session, int64_t member, int64_t stage) {
    Blow blow{.battleid = exhibition(FIGHT_TYPE_4000, member, stage)};
    blow.notes = replay(session, blow.battleid).notes;
    int64_t dealt = 1;
    for (const battle::NoteItem& note : blow.notes) dealt += note.atk == 1 ? note.hurt : 0;
    const double share = std::min(1., double(fullHealth(stage)) / double(12 + member % 17) / double(dealt));
    for (battle::NoteItem& note : blow.notes)
        if (note.atk == 1) blow.damage += note.hurt = int64_t(double(note.hurt) * share);
    return blow;
}

void letMembersStrike(Session& session) {
    const Guild& guild = guildOf(session);
    int64_t& time = copies(session).livedUntil;
    time = std::max(time, session.now() - DAY / 2);
    int64_t fought = 0;
    for (; time + TURN <= session.now(); time += TURN) {
        const Member& member = guild.members[size_t(time / TURN) % guild.members.size()];
        if (guild.hasGone(member) || !isComputer(member.playerid) || !g_tab<TAB_GuildLevel>(guild.stage)) continue;
        fought = guild.stage;
        strike(session, person(session, member.playerid), blowOf(session, member.playerid, fought), time + TURN);
    }
    session.remembered<CopyWatch>().nextTurn = time + TURN;
    if (fought) pushStage(session, fought);
}

const TAB_GuildLevel& useChallenge(Session& session) {
    const auto stage = g_tab<TAB_GuildLevel>(ownGuild(session).stage);
    require(stage, ERR_STAGE_CLOSED);
    require(challengesLeft(session) > 0, ERR_NO_ATTEMPTS);
    today(session).challenges++;
    return *stage;
}
}  // namespace

static const On newDay(NewDay, [](Session& session) {
    today(session) = {};
    // Who has fought the boss gets the mail for it without looking at the copy again.
    if (session.role->player.factionid && entryOf(session, guildOf(session).stage, session.role->player.id))
        letMembersStrike(session);
});
static const On veteran(Veteran, [](Session& session) { guildOf(session).stage = 36; });
static const OnGuildChange anew([](Session& session) { copies(session) = {}; });
static const On live(Tick, [](Session& session) {
    const int64_t due = session.remembered<CopyWatch>().nextTurn;
    if (due && session.now() >= due && session.role->player.factionid) letMembersStrike(session);
});
static const OnExhibitionFoe boss([](int64_t ground, int64_t stage, ExhibitionFoe& foe) {
    if (ground == FIGHT_TYPE_4000) foe.side = bossOf(stage);
});

static const Handler list([](Session& session, const MSG_FACTION_LEVEL_LIST_REQ& request,
                             MSG_FACTION_LEVEL_LIST_RESP& answer) {
    const Guild& guild = ownGuild(session);
    letMembersStrike(session);
    for (const int64_t stage : request.levelid) answer.level.push_back(stageRecord(session, stage));
    answer.count = challengesLeft(session);
    answer.buycount = purchasesLeft(session);
    answer.addcount = bonusInForce(session);
    answer.endtime = copies(session).bonusEnds;
    answer.curhp = healthLeft(session);
    answer.maxhp = fullHealth(guild.stage);
    if (const LevelLog* own = entryOf(session, guild.stage, session.role->player.id)) answer.hurt = own->hurt;
});
static const Handler challenge([](Session& session, const MSG_FACTION_LEVEL_REQ&, MSG_FACTION_LEVEL_RESP& answer) {
    const TAB_GuildLevel& stage = useChallenge(session);
    Fight fought = fight(session, FIGHT_TYPE_4000,
                         sideWithBonus(session, GUILD_COPY_LINEUP, BONUS, bonusInForce(session)), woundedBoss(session));
    strike(session, self(session), {std::max<int64_t>(fought.damage, 0), fought.id, fought.data.notes}, session.now());
    answer.data = std::move(fought.data);
    answer.award = session.giveDrop(stage.u_Drop[0]);
    pushStage(session, stage.id);
});
static const Handler sweep([](Session& session, const MSG_FACTION_LEVELAUTO_REQ&, MSG_FACTION_LEVELAUTO_RESP& answer) {
    const TAB_GuildLevel& stage = useChallenge(session);
    const LevelLog* const own = entryOf(session, stage.id, session.role->player.id);
    require(own, ERR_NOT_FOUGHT);
    answer.sumhurt = strike(session, self(session), {own->hurt}, session.now());
    answer.award = session.giveDrop(stage.u_Drop[0]);
    pushStage(session, stage.id);
});
static const Handler buyChallenge([](Session& session, const MSG_FACTION_BUY_LEVEL_REQ& request,
                                     MSG_FACTION_BUY_LEVEL_RESP& answer) {
    ownGuild(session);
    require(counted(request.count) <= purchasesLeft(session), ERR_NO_ATTEMPTS);
    session.pay(times({{DIAMONDS, purchasePrice(GUILD_COPY_PRICES, 0)}}, request.count));
    today(session).purchases += request.count;
    answer.count = challengesLeft(session);
    answer.buycount = purchasesLeft(session);
});
static const Handler buyBonus([](Session& session, const MSG_FACTION_LEVEL_BUY_REQ&,
                                 MSG_FACTION_LEVEL_BUY_RESP& answer) {
    ownGuild(session);
    require(bonusInForce(session) < globalValue(GUILD_COPY_BONUS_CAP), ERR_BONUS_FULL);
    session.pay({{DIAMONDS, globalValue(GUILD_COPY_BONUS_PRICE)}});
    answer.addcount = copies(session).bonus = bonusInForce(session) + 1;
    answer.endtime = copies(session).bonusEnds = session.now() + g_tab<TAB_ExtraAttributes>(BONUS)->Duration;
    countGuildTask(session, CopyBonusTask);
});
static const Handler praise([](Session& session, const MSG_FACTION_LEVELPRAISE_REQ& request,
                               MSG_FACTION_LEVELPRAISE_RESP& answer) {
    require(ownGuild(session).member(request.roleid) && request.roleid != session.role->player.id);
    require(today(session).praised.insert(request.roleid).second, ERR_PRAISED);
    copies(session).praise[request.roleid]++;
    answer.roleid = request.roleid;
    answer.award = session.give({{GOLD, 2000}});
});
// The practice game has no tiers of rewards for a stage.
static const Handler tier([](Session&, const MSG_FACTION_LEVEL_AWARD_REQ&, MSG_FACTION_LEVEL_AWARD_RESP&) {
    refuse();
});
}  // namespace practice
