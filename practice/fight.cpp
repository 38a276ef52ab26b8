#include "practice/fight.h"

#include <algorithm>

#include "battle/battle_table.h"
#include "battle/make_battle.h"
#include "practice/exhibition.h"
#include "tables/attribute.h"
#include "tables/fight.h"
#include "tables/hero.h"
#include "tables/monster.h"

namespace practice {

static constexpr int64_t WHOLE = 10000, SLOTS = 9;

// --- sides -----------------------------------------------------------------------------------------------------------
Health Side::health() const {
    Health all;
    for (const Combatant& one : fighters)
        if (one.key) all[one.key] = one.warrior.curr_hp;
    return all;
}

Health Side::shares() const {  // rounded up, so that only the dead have 0
    Health all;
    for (const Combatant& one : fighters)
        if (one.key) all[one.key] = (one.warrior.curr_hp * WHOLE + one.warrior.max_hp - 1) / one.warrior.max_hp;
    return all;
}

Side& Side::startWith(const Health& health) {
    for (Combatant& one : fighters)
        if (const auto found = health.find(one.key); one.key && found != health.end())
            one.warrior.curr_hp = std::clamp<int64_t>(found->second, 0, one.warrior.max_hp);
    return *this;
}

Side& Side::startWithShares(const Health& shares) {
    Health health;
    for (const Combatant& one : fighters)
        if (const auto found = shares.find(one.key); found != shares.end())
            health[one.key] = (std::clamp<int64_t>(found->second, 0, WHOLE) * one.warrior.max_hp + WHOLE - 1) / WHOLE;
    return startWith(health);
}

static void scaleBy(int64_t percent, int64_t& value) {
    if (value) value = std::max<int64_t>(value * percent / 100, 1);
}

void Combatant::strengthen(int64_t attribute, int64_t share) {
    const auto raise = [share](int64_t& value) { value += value * share / WHOLE; };
    if (attribute == LIFE_BONUS) {
        raise(warrior.max_hp);
        raise(warrior.curr_hp);
    }
    if (attribute == ATTACK_BONUS) raise(attack);
    if (attribute == DEFENCE_BONUS) raise(defence);
    if (attribute == SPEED_BONUS) raise(speed);
}

Side& Side::scale(int64_t percent) {
    for (Combatant& one : fighters) scaleBy(percent, one.warrior.battlepower);
    return handicap(percent);
}

Side& Side::handicap(int64_t percent) {
    for (Combatant& one : fighters)
        for (int64_t* value : {&one.warrior.max_hp, &one.warrior.curr_hp, &one.attack, &one.defence})
            scaleBy(percent, *value);
    return *this;
}

int64_t Side::power() const {
    int64_t sum = 0;
    for (const Combatant& one : fighters) sum += one.warrior.battlepower;
    return sum;
}

static bool hasFallen(const Combatant& one) { return one.key && one.warrior.curr_hp <= 0; }

static bool stands(const Side& side) {
    return std::any_of(side.fighters.begin(), side.fighters.end(),
                       [](const Combatant& one) { return one.warrior.position && !hasFallen(one); });
}

// Several heroes of one camp strengthen their whole side. The reinforcement doesn't count as one of them.
static void addHalos(Side& side) {
    std::vector<int64_t> camps;
    for (const Combatant& one : side.fighters)
        if (one.warrior.position) camps.push_back(g_tab<TAB_Hero>(one.warrior.configid)->HeroRace);
    for (const List::Pair& bonus : haloBonus(camps))
        for (Combatant& one : side.fighters) one.strengthen(bonus.id, bonus.count);
}

Side teamSide(Session& session, const Person& who, const Team& team) {
    const lineup::Lineup& line = team.line;
    Side side{who.id, who.name, std::max<int64_t>(line.formationid, 1), true};
    for (const hero::Hero& hero : team.heroes) {
        const auto slot = std::find(line.heroid.begin(), line.heroid.end(), hero.id);
        const bool placed = slot != line.heroid.end();
        if (!placed && hero.id != line.relieferid) continue;
        battle::WarriorInfo warrior =
            makeWarrior(hero.configid, hero.star, hero.lv, placed ? slot - line.heroid.begin() + 1 : 0);
        if (!placed) warrior.wtype = reinforcementType;
        warrior.curr_hp = warrior.max_hp = std::max<int64_t>(attributeOf(hero, LIFE), 1);
        warrior.skinid = hero.skinid;
        warrior.aidstarid = hero.starid;
        warrior.battlepower = hero.fight;
        side.fighters.push_back(
            {warrior, hero.id, attributeOf(hero, ATTACK), attributeOf(hero, DEFENCE), attributeOf(hero, SPEED)});
    }
    addHalos(side);
    if (line.weaponid) side.fighters.push_back({{.wtype = artifactType, .configid = line.weaponid, .level = 1}});
    if (line.heartenid) side.fighters.push_back({{.wtype = supporterType, .configid = line.heartenid, .level = 1}});
    if (Role* const role = session.world.role(who.id)) OnSide::run(*role, line, side);
    return side;
}

Side playerSide(Session& session, int64_t playerid, int64_t lineuptype) {
    const Person who = person(session, playerid);
    require(who);
    return teamSide(session, who, teamOf(session, playerid, lineuptype));
}

Side ownSide(Session& session, int64_t lineuptype) { return playerSide(session, session.role->player.id, lineuptype); }

Side monsterSide(const std::vector<List::Pair>& monsters, int64_t formationid, std::string_view name) {
    Side side{0, std::string(name), std::max<int64_t>(formationid, 1)};
    for (const auto& [id, slot] : monsters) {
        const auto row = g_tab<TAB_Monster>(id);
        if (!row || slot < 1 || slot > SLOTS) continue;
        HeroValues values;
        values.add(row->u_InitialAttribute);
        side.fighters.push_back({makeWarrior(id, 0, row->Level, slot, true), slot, int64_t(values.sums[ATTACK]),
                                 int64_t(values.sums[DEFENCE]), int64_t(values.sums[SPEED])});
        if (side.name.empty()) side.name = row->s_Name;
    }
    return side;
}

// --- fights ----------------------------------------------------------------------------------------------------------
static void enter(const Side& side, int64_t firstPlace, battle::EntiyInfo& entity, BattleOptions& options) {
    entity = {.id = side.id, .etype = side.isPlayer ? 2 : 1, .name = side.name, .formationid = side.formationid};
    for (const Combatant& one : side.fighters) {
        if (hasFallen(one)) continue;
        entity.warrior.push_back(one.warrior);
        if (one.warrior.position) entity.warrior.back().position += firstPlace - 1;
        options.strengths.push_back({one.attack, one.defence, one.speed});
    }
}

static void leave(Side& side, const battle::EntiyInfo& entity, const battle::BattleData& data) {
    std::map<int64_t, int64_t> last;  // health by the warrior's id in the record
    for (const battle::Round& round : data.round)
        for (const battle::Action& action : round.action)
            for (const battle::Target& target : action.target) last[target.id] = target.curr_hp;
    auto entered = entity.warrior.begin();
    for (Combatant& one : side.fighters) {
        if (hasFallen(one)) continue;
        if (const auto found = last.find(entered++->id); found != last.end()) one.warrior.curr_hp = found->second;
    }
}

static int64_t healthOf(const Side& side) {
    int64_t sum = 0;
    for (const Combatant& one : side.fighters) sum += one.warrior.curr_hp;
    return sum;
}

static Fight resolve(int64_t id, uint64_t seed, int64_t ground, Side own, Side foe) {
    require(stands(own), ERR_NO_HERO);
    require(stands(foe), ERR_NO_BATTLE);
    BattleOptions options;
    options.ground = ground;
    if (const int64_t rounds = g_tab<TAB_FightGround>(ground)->Round; rounds > 0) options.rounds = rounds;
    options.growth = foe.growth;
    options.deadlyAfter = foe.deadlyAfter;
    enter(own, 1, options.atk, options);
    enter(foe, SLOTS + 1, options.def, options);
    Fight fought{id, makeBattle(seed, options)};
    fought.data.sceneid = id;
    fought.won = fought.data.returncode == 1;
    fought.rounds = int64_t(fought.data.round.size());
    const int64_t before = healthOf(foe);
    leave(own, fought.data.atk, fought.data);
    leave(foe, fought.data.def, fought.data);
    fought.damage = std::max<int64_t>(before - healthOf(foe), 0);
    fought.own = std::move(own);
    fought.foe = std::move(foe);
    return fought;
}

// Battles of all servers share one numbering. Each replaces the battle whose number is lower by KEPT_BATTLES.
static constexpr int64_t KEPT_BATTLES = 3000;  // about 20 MB
static const Shared<int64_t> lastBattle("last battle");
static std::string placeOf(int64_t id) { return "battle/" + std::to_string(id % KEPT_BATTLES); }

Fight fight(Session& session, int64_t ground, Side own, Side foe) {
    World& world = session.world;
    Fight fought = resolve(++lastBattle(world, 0), world.random(), ground, std::move(own), std::move(foe));
    world.ledger(0).write(placeOf(fought.id), packing::pack(fought.data));
    session.role->did(Fought, 1, ground);
    if (fought.won) session.role->did(Won, 1, ground);
    if (fought.own.id == session.role->player.id) OnFought::run(session, fought);
    return fought;
}

Series series(Session& session, int64_t ground, const std::vector<Side>& own, const std::vector<Side>& foes) {
    require(std::any_of(own.begin(), own.end(), stands), ERR_NO_HERO);
    Series all;
    const int64_t count = int64_t(std::max(own.size(), foes.size()));
    for (; all.played < count && !all.won && (all.wins + count - all.played) * 2 >= count; all.played++) {
        const size_t at = size_t(all.played);
        const auto comes = [at](auto& sides) { return at < sides.size() && stands(sides[at]); };
        if (comes(own) && comes(foes))
            all.wins += all.fights.emplace_back(fight(session, ground, own[at], foes[at])).won;
        else
            all.wins += comes(own);
        all.won = all.wins * 2 > count;
    }
    if (all.wins * 2 == count) {  // a draw: the side with more health left wins
        int64_t lead = 0;
        for (const Fight& one : all.fights)
            for (const auto& [side, sign] : {std::pair(&one.own, 1), {&one.foe, -1}})
                for (const auto& [key, share] : side->shares()) lead += sign * share;
        all.won = lead > 0;
    }
    return all;
}

// The digits of an exhibition's id are the ground, then four for each player. So it is far above the ids of stored
// battles.
static constexpr int64_t PLAYER_DIGITS = 10000, GROUND_DIGITS = PLAYER_DIGITS * PLAYER_DIGITS;

int64_t exhibition(int64_t ground, int64_t attacker, int64_t defender) {
    return ground * GROUND_DIGITS + attacker * PLAYER_DIGITS + defender;
}

// Ids of decided matches are above those of all exhibitions. In place of the ground they contain its position in the
// table, the line-up type and the winner. Player 0 is the role that watches.
static constexpr int64_t FIRST_DECIDED = 20000 * GROUND_DIGITS, LINEUP_TYPES = 32;

int64_t decidedMatch(int64_t ground, int64_t attacker, int64_t defender, bool attackerWins, int64_t lineuptype) {
    const auto grounds = g_tabSrc<TAB_FightGround>();
    const auto row = std::find_if(grounds.begin(), grounds.end(), [&](auto& one) { return one.id == ground; });
    const int64_t kind = ((row - grounds.begin()) * LINEUP_TYPES + lineuptype) * 2 + attackerWins;
    const auto digits = [](int64_t player) { return isComputer(player) ? player : 0; };
    return FIRST_DECIDED + exhibition(kind, digits(attacker), digits(defender));
}

// Makes the side that must lose weaker until it loses.
static Fight decide(int64_t id, int64_t ground, Side attacker, Side defender, bool attackerWins) {
    constexpr int TRIES = 40, WEAKER = 80;
    for (int tried = 0; tried < TRIES; tried++) {
        Fight fought = resolve(id, uint64_t(id + tried), ground, attacker, defender);
        if (fought.won == attackerWins) return fought;
        (attackerWins ? defender : attacker).handicap(WEAKER);
    }
    refuse(ERR_NO_BATTLE);
}

Fight decidedFight(Session& session, int64_t id) {
    const int64_t kind = (id - FIRST_DECIDED) / GROUND_DIGITS;
    const bool attackerWins = kind % 2;
    const auto grounds = g_tabSrc<TAB_FightGround>();
    const size_t ground = size_t(kind / 2 / LINEUP_TYPES);
    require(ground < grounds.size(), ERR_NO_BATTLE);
    const auto side = [&](int64_t player) {
        return playerSide(session, player ? player : session.role->player.id, kind / 2 % LINEUP_TYPES);
    };
    return decide(id, grounds[ground].id, side(id / PLAYER_DIGITS % PLAYER_DIGITS), side(id % PLAYER_DIGITS),
                  attackerWins);
}

battle::BattleData replay(Session& session, int64_t id) {
    if (id >= FIRST_DECIDED) return decidedFight(session, id).data;
    if (id >= GROUND_DIGITS) {
        const int64_t ground = id / GROUND_DIGITS, defender = id % PLAYER_DIGITS;
        require(g_tab<TAB_FightGround>(ground), ERR_NO_BATTLE);
        ExhibitionFoe foe;
        OnExhibitionFoe::run(ground, defender, foe);
        Side attacker = playerSide(session, id / PLAYER_DIGITS % PLAYER_DIGITS);
        if (!foe.side) foe.side = playerSide(session, defender);
        if (foe.beaten) return decide(id, ground, std::move(attacker), std::move(*foe.side), true).data;
        return resolve(id, uint64_t(id), ground, std::move(attacker), std::move(*foe.side)).data;
    }
    battle::BattleData data = packing::unpack<battle::BattleData>(session.world.ledger(0).read(placeOf(id)));
    require(id > 0 && data.sceneid == id, ERR_NO_BATTLE);
    return data;
}
}  // namespace practice
