// The guild war. On each war day the role's guild fights a computer guild of the next server.
#include "tables/guild_war.h"

#include "frame/numbers.h"
#include "practice/rules.h"
#include "practice/rules/guild.h"
#include "practice/rules/guild_battles.h"
#include "practice/rules/mail.h"
#include "proto/factionwar.h"
#include "tables/fight.h"
#include "tables/global_value.h"
#include "tables/lineup.h"

using namespace factionwar;

namespace practice {
namespace {
constexpr int64_t ERR_WAR_CLOSED = 3323, ERR_STARS = 3324, ERR_RUIN_SPENT = 3325, ERR_BOX_OPEN = 3326,
                  ERR_ONE_BOX = 3327;
constexpr int64_t STARS = 3, BONUS = 3, RANK_MAIL = 2401, TURN = 20 * MINUTE;
enum : int64_t { OnFort = 1, OnRuin };
enum : int64_t { Undecided, OwnGuildWon, EnemyWon };

struct WarSide {
    int64_t id = 0, serverid = 0;
    std::string name;
    std::vector<Fort> forts;       // strongest first, without heroes
    int64_t stars = 0, bonus = 0;  // won in this war
    KEEP(id, serverid, name, forts, stars, bonus)

    Fort* fort(int64_t holder) {
        const auto found = std::find_if(forts.begin(), forts.end(), [&](const Fort& one) { return one.id == holder; });
        return found == forts.end() ? nullptr : &*found;
    }

    const TAB_GuildWarAtk& rulesOf(const Fort& one) const { return *g_tab<TAB_GuildWarAtk>(&one - forts.data() + 1); }
};

struct Attack {
    Record record;
    int64_t difficulty = 0, battleid = 0;
    KEEP(record, difficulty, battleid)
};

struct War {
    int64_t day = 0;  // midnight of the war day; 0: no war yet
    WarSide own, enemy;
    std::vector<Attack> attacks;
    int64_t turns = 0;  // number of attacks by computer players
    int64_t result = Undecided;
    std::vector<Box> boxes;
    KEEP(day, own, enemy, attacks, turns, result, boxes)

    int64_t start() const { return day + globalValue(GUILD_WAR_START_HOUR) * HOUR; }
    int64_t end() const { return day + globalValue(GUILD_WAR_END_HOUR) * HOUR; }
    int64_t nextTurn() const { return std::min(start() + (turns + 1) * TURN, end()); }

    int64_t attacksBy(int64_t playerid) const {
        return std::count_if(attacks.begin(), attacks.end(), [&](auto& one) { return one.record.ackid == playerid; });
    }
};

struct WarWatch {
    int64_t nextTurn = 0;  // time of the next attack; 0: the client doesn't watch a war
};

const Kept<War> wars("guildWar");

// --- the sides ---
void addFort(Session& session, WarSide& side, int64_t holder) {
    const Person who = person(session, holder);
    side.forts.push_back({.id = who.id, .name = who.name, .power = who.power});
    std::stable_sort(side.forts.begin(), side.forts.end(), g_sort_table_max(&Fort::power));
}

ComputerGuild enemyFor(Session& session) {
    const int64_t power = guildRecord(session).power;
    ComputerGuild nearest;
    for (const ComputerGuild& guild : computerGuilds(session.serverid % SERVERS + 1))
        if (!guild.members.empty() && (!nearest.id || std::abs(guild.power - power) < std::abs(nearest.power - power)))
            nearest = guild;
    return nearest;
}

War declare(Session& session) {
    const Guild& guild = guildOf(session);
    const ComputerGuild enemy = enemyFor(session);
    War war{dayStart(session.now()),
            {guild.record.id, session.serverid, guild.record.name},
            {enemy.id, enemy.serverid, enemy.name}};
    for (const faction::Member& member : guild.members) addFort(session, war.own, member.playerid);
    for (const int64_t member : enemy.members) addFort(session, war.enemy, member);
    return war;
}

template <class Shown>  // a Fort or a Log
Shown withTeam(Shown shown, const Team& team) {
    shown.power = team.power();
    for (const hero::Hero& hero : team.heroes)
        (hero.id == team.line.relieferid ? shown.reliefer : shown.heros.emplace_back()) = hero;
    return shown;
}

Fort manned(Session& session, const Fort& fort) { return withTeam(fort, teamOf(session, fort.id)); }

// --- attacks ---
// Applies an attack to the war. `attack` has the attacker, time, result and difficulty; the rest is filled in here.
void resolve(War& war, WarSide& side, Fort& fort, Attack attack) {
    const TAB_GuildWarAtk& rules = (&side == &war.own ? war.enemy : war.own).rulesOf(fort);
    Record& record = attack.record;
    const bool won = record.result == 1;
    record.ackname = side.fort(record.ackid)->name;
    record.rival = side.id;
    record.factionname = side.name;
    record.defid = fort.id;
    record.name = fort.name;
    record.ftype = fort.star < STARS ? OnFort : OnRuin;
    if (record.ftype == OnRuin) {
        fort.ruinsnum++;
        record.addlevel = side.bonus = std::min(side.bonus + won, globalValue(GUILD_WAR_BONUS_CAP));
        record.record = won ? rules.AbWinRecord : rules.AbLoseRecord;
    } else {
        record.star = won ? attack.difficulty : 0;
        record.record = won ? int64_t(rules.u_WinRecord[size_t(attack.difficulty - 1)]) : rules.LoseRecord;
        fort.star += record.star;
        side.stars += record.star;
    }
    fort.defsussnum += !won;
    record.curstar = side.stars;
    war.attacks.push_back(attack);
}

void pushFort(Session& session, const War& war, const Fort& fort) {
    session.push(MSG_FACTIONWAR_UPDATE_RESP{
        .mstar = war.own.stars, .tstar = war.enemy.stars, .bufflevel = war.own.bonus, .info = manned(session, fort)});
}

// Lets a computer player attack; the sides take turns. Returns the attacked fort, or null.
const Fort* takeTurn(Session& session, War& war) {
    const int64_t time = war.nextTurn(), turn = war.turns++;
    WarSide &side = turn % 2 ? war.enemy : war.own, &other = turn % 2 ? war.own : war.enemy;
    if (side.forts.empty() || other.forts.empty()) return nullptr;
    std::mt19937_64 random(uint64_t(turn + side.id));
    const int64_t attacker = side.forts[size_t(turn / 2) % side.forts.size()].id;
    Fort& fort = other.forts[random() % other.forts.size()];
    if (!isComputer(attacker) || war.attacksBy(attacker) >= globalValue(GUILD_WAR_CHALLENGES)) return nullptr;
    if (const auto member = guildOf(session).member(attacker); member && guildOf(session).hasGone(*member))
        return nullptr;
    if (fort.ruinsnum >= globalValue(MOST_FORT_RUINS)) return nullptr;
    const bool won = (random() + uint64_t(war.day / DAY)) % 4 != 0;
    const int64_t difficulty = std::min(STARS - fort.star, int64_t(random() % STARS) + 1);
    resolve(war, side, fort,
            {{.createtime = time - int64_t(random() % TURN), .ackid = attacker, .result = won ? 1 : 2},
             difficulty,
             decidedMatch(FIGHT_TYPE_4002, attacker, fort.id, won)});
    return &fort;
}

// --- the end ---
std::vector<Ranker> rankingOf(Session& session, const War& war) {
    std::vector<Ranker> all;
    for (const Fort& member : war.own.forts) {
        if (!war.attacksBy(member.id)) continue;
        Ranker& entry = all.emplace_back(card<Ranker>(session, person(session, member.id)));
        for (const Attack& attack : war.attacks)
            if (attack.record.ackid == member.id) {
                entry.star += attack.record.star;
                entry.record += attack.record.record;
            }
    }
    std::stable_sort(all.begin(), all.end(), g_sort_table_max(&Ranker::record));
    return all;
}

void mailPrize(Session& session, const War& war) {
    int64_t place = 0;
    for (const Ranker& entry : rankingOf(session, war)) {
        place++;
        if (entry.id != session.role->player.id) continue;
        for (const TAB_GuildWarRank& band : g_tabSrc<TAB_GuildWarRank>())
            if (place >= int64_t(band.u_Rank[0]) && place <= int64_t(band.u_Rank[1]))
                sendMail(session, RANK_MAIL, {std::to_string(place)}, rollDrop(band.DropId, session.role->random));
    }
}

void openBox(Session& session, const War& war, Box& box, const Fort& member) {
    const Amounts prizes = rollDrop(g_tab<TAB_GuildWarReward>(war.result)->Dropid, session.world.random);
    box.opendid = member.id;
    box.name = member.name;
    if (prizes.empty()) return;
    const auto [item, count] = prizes[session.world.random() % prizes.size()];
    box.itemid = item;
    box.itemnum = count;
}

MSG_FACTIONWAR_BOX_RESP boxesOf(const War& war) {
    constexpr int64_t BRONZE = 1, GOLDEN = 2;
    return {.boxtype = war.result == OwnGuildWon ? GOLDEN : BRONZE, .boxlist = war.boxes};
}

void settle(Session& session, War& war) {
    const bool won = war.own.stars >= war.enemy.stars;
    war.result = won ? OwnGuildWon : EnemyWon;
    for (const Fort& member : war.own.forts) {
        Box& box = war.boxes.emplace_back(Box{.pos = int64_t(war.boxes.size()) + 1});
        if (box.pos % 4 == 2 && isComputer(member.id)) openBox(session, war, box, member);
    }
    if (won) countWarWin(session, true);
    mailPrize(session, war);
    addGuildLog(session, LOG_WAR, "与" + war.enemy.name + (won ? "交战，我方获胜" : "交战，我方落败"), war.end());
}

// The current state of today's war, or an empty war. First finishes an earlier war that is still running.
War& currentWar(Session& session) {
    War& war = wars(session);
    const auto catchUp = [&] {
        const bool watched = session.remembered<WarWatch>().nextTurn && war.day == dayStart(session.now());
        while (war.day && war.result == Undecided && session.now() >= war.nextTurn()) {
            if (war.nextTurn() == war.end()) {
                settle(session, war);
                if (watched) session.push(boxesOf(war));
            } else if (const Fort* fort = takeTurn(session, war); fort && watched) {
                pushFort(session, war, *fort);
            }
        }
    };
    catchUp();
    if (war.day != dayStart(session.now())) {
        session.remembered<WarWatch>() = {};
        war = isWarDay(session) ? declare(session) : War{};
        catchUp();
    }
    session.remembered<WarWatch>().nextTurn = war.day && war.result == Undecided ? war.nextTurn() : 0;
    return war;
}

Pairing pairingOf(const std::vector<WarSide>& sides, int64_t winner) {
    Pairing pairing{.winid = winner};
    for (const WarSide& side : sides) {
        pairing.factionid.push_back(side.id);
        pairing.factionname.push_back(side.name);
        pairing.servertitle.push_back(serverName(side.serverid));
        pairing.rank.push_back(computerGuild(side.id).id ? side.id % 100 : GUILDS + 1);
    }
    return pairing;
}
}  // namespace

static const OnGuildChange anew([](Session& session) { wars(session) = {}; });
static const On finish(NewDay, currentWar);  // mails the prizes of the last war
static const On live(Tick, [](Session& session) {
    const int64_t due = session.remembered<WarWatch>().nextTurn;
    if (due && session.now() >= due) currentWar(session);
});

static const Handler state([](Session& session, const MSG_FACTIONWAR_OPEN_REQ&, MSG_FACTIONWAR_OPEN_RESP& answer) {
    const War& war = currentWar(session);
    if (!war.day) return;
    answer.status = 1;
    answer.result = war.result;
    answer.mstar = war.own.stars;
    answer.tstar = war.enemy.stars;
    answer.bufflevel = war.own.bonus;
    answer.tfactionname = war.enemy.name;
    answer.tfactionid = war.enemy.id;
    answer.serverid = war.own.serverid;
    answer.tserverid = war.enemy.serverid;
    answer.fightcount = war.attacksBy(session.role->player.id);
    for (const Fort& fort : war.enemy.forts) answer.targer.push_back(manned(session, fort));
    for (const Fort& fort : war.own.forts) answer.mine.push_back(manned(session, fort));
});
static const Handler challenge([](Session& session, const MSG_FACTIONWAR_CHANGELL_REQ& request,
                                  MSG_FACTIONWAR_CHANGELL_RESP& answer) {
    War& war = currentWar(session);
    const int64_t me = session.role->player.id;
    require(war.own.fort(me) && session.now() >= war.start() && war.result == Undecided, ERR_WAR_CLOSED);
    require(war.attacksBy(me) < globalValue(GUILD_WAR_CHALLENGES), ERR_NO_ATTEMPTS);
    Fort* const fort = war.enemy.fort(request.id);
    require(fort && request.factionid == war.enemy.id);
    require(request.difficulty >= (fort->star < STARS) && request.difficulty <= STARS - fort->star, ERR_STARS);
    require(fort->ruinsnum < globalValue(MOST_FORT_RUINS), ERR_RUIN_SPENT);

    Side foe = playerSide(session, fort->id);
    foe.scale(globalValue(GUILD_WAR_DIFFICULTIES, std::max<int64_t>(request.difficulty, 1) - 1));
    Side own = sideWithBonus(session, 1, BONUS, war.own.bonus);
    for (Combatant& fighter : own.fighters) fighter.attack += fighter.attack * warSkillBonus(session) / 100;
    Fight fought = fight(session, FIGHT_TYPE_4002, std::move(own), std::move(foe));
    const TAB_GuildWarAtk& rules = war.enemy.rulesOf(*fort);
    const int64_t prize = fort->star ? int64_t(rules.u_WinDorpid[size_t(fort->star - 1)]) : rules.AbWinDorpid;
    const int64_t consolation = fort->star < STARS ? rules.LoseDorpid : rules.AbLoseDorpid;
    answer.award = session.giveDrop(fought.won ? prize : consolation);
    resolve(war, war.own, *fort,
            {{.createtime = session.now(), .ackid = me, .result = fought.won ? 1 : 2}, request.difficulty, fought.id});
    if (fought.won) countWarWin(session, false);
    answer.data = std::move(fought.data);
    answer.fightcount = war.attacksBy(me);
    pushFort(session, war, *fort);
});
static const Handler defences([](Session& session, const MSG_FACTIONWAR_LOG_REQ& request,
                                 MSG_FACTIONWAR_LOG_RESP& answer) {
    for (const auto& [record, difficulty, battleid] : currentWar(session).attacks) {
        if (record.defid != request.id) continue;
        const Team team = teamOf(session, record.ackid);
        const Log entry{.name = record.ackname,
                        .createtime = record.createtime,
                        .formationid = team.line.formationid,
                        .result = record.result,
                        .difficulty = difficulty,
                        .battleid = battleid};
        answer.loglist.push_back(withTeam(entry, team));
    }
});
static const Handler records([](Session& session, const MSG_FACTIONWAR_RECORD_REQ&,
                                MSG_FACTIONWAR_RECORD_RESP& answer) {
    for (const Attack& attack : currentWar(session).attacks) answer.recordlist.push_back(attack.record);
});
static const Handler ranking([](Session& session, const MSG_FACTIONWAR_RANK_REQ&, MSG_FACTIONWAR_RANK_RESP& answer) {
    answer.ranklist = rankingOf(session, currentWar(session));
});
static const Handler pairings([](Session& session, const MSG_FACTIONWAR_GETFIGHTLIST_REQ&,
                                 MSG_FACTIONWAR_GETFIGHTLIST_RESP& answer) {
    const War& war = currentWar(session);
    if (!war.day) return;
    const bool over = war.result != Undecided;
    const int64_t winner = war.result == OwnGuildWon ? war.own.id : war.enemy.id;
    answer.fightlist = {pairingOf({war.own, war.enemy}, over ? winner : 0)};
    std::vector<WarSide> others;
    for (const int64_t serverid : {war.own.serverid, war.enemy.serverid})
        for (const ComputerGuild& guild : computerGuilds(serverid))
            if (guild.id != war.own.id && guild.id != war.enemy.id && guild.lv >= globalValue(GUILD_WAR_LEVEL))
                others.push_back({guild.id, serverid, guild.name});
    const size_t pairs = others.size() / 2;
    for (size_t i = 0; i < pairs; i++)
        answer.fightlist.push_back(pairingOf({others[i], others[pairs + i]}, over ? others[i + i % 2 * pairs].id : 0));
    if (others.size() % 2) answer.fightlist.push_back(pairingOf({others.back()}, 0));
});
static const Handler boxes([](Session& session, const MSG_FACTIONWAR_BOX_REQ&, MSG_FACTIONWAR_BOX_RESP& answer) {
    answer = boxesOf(currentWar(session));
});
static const Handler takeBox([](Session& session, const MSG_FACTIONWAR_GETBOX_REQ& request,
                                MSG_FACTIONWAR_GETBOX_RESP& answer) {
    War& war = currentWar(session);
    const Fort* const me = war.own.fort(session.role->player.id);
    require(me && request.pos >= 1 && request.pos <= int64_t(war.boxes.size()));
    for (const Box& box : war.boxes) require(box.opendid != me->id, ERR_ONE_BOX);
    Box& box = war.boxes[size_t(request.pos - 1)];
    require(!box.opendid, ERR_BOX_OPEN);
    openBox(session, war, box, *me);
    answer.boxinfo = box;
    answer.award = session.give({{box.itemid, box.itemnum}});
});
// The practice game's guild war has no crafts, so it has no line-ups for them.
static const Handler crafts([](Session&, const faction::MSG_FACTION_LINEUP_REQ&, faction::MSG_FACTION_LINEUP_RESP&) {});
}  // namespace practice
