#include "battle/make_battle.h"

#include <algorithm>
#include <random>

#include "battle/staging.h"
#include "tables/attribute.h"
#include "tables/fight.h"
#include "tables/hero.h"
#include "tables/local_data.h"
#include "tables/monster.h"

namespace {
enum { Burning = 21, Bleeding = 22, Stunned = 31, Silenced = 32, Recovering = 6 };  // kinds of buffs
// The first of an effect's u_Params says who is targeted. Values above this one mean the user's own side.
enum { ToItself = 11 };

int64_t attribute(const List& attributes, int64_t id) {
    for (const List::Pair& pair : attributes.pairs())
        if (pair.id == id) return pair.count;
    return 0;
}

struct Lasting {  // how long a buff lasts, and who has set it
    int64_t rounds;
    size_t setter;  // index in `_units`
};

struct Unit {
    battle::WarriorInfo now;
    int side;
    int64_t camp = 0;
    int64_t attack = 0, defence = 0, speed = 0;
    std::vector<const TAB_Skill*> skills;  // the normal attack first
    std::vector<Lasting> lasting;          // one for each element of now.buffer
    battle::NoteItem note;
    bool alive() const { return now.curr_hp > 0 && isPlace(now.position); }
};

class Referee {
public:
    Referee(uint64_t seed, const BattleOptions& options) : _options(options), _random(seed) {}
    battle::BattleData fight();

private:
    const BattleOptions& _options;
    std::mt19937_64 _random;
    battle::BattleData _record;
    std::vector<Unit> _units;
    battle::Round* _round = nullptr;
    int64_t _volley = 0, _buffId = 0;

    int64_t draw(int64_t most) { return int64_t(_random() % uint64_t(std::max<int64_t>(most, 1))); }
    bool chance(int percent) { return draw(100) < percent; }
    bool has(BattleFeature feature) const { return _options.features & feature; }

    void makeSide(battle::EntiyInfo&, int side);
    void join(const battle::WarriorInfo&, int side);
    void playRound(int64_t number);
    void tick();
    void turn(Unit&);
    void assist(Unit&, int64_t effect, int64_t skill);
    void cheer(Unit&);
    void enter();
    std::vector<Unit*> targetsOf(const Unit&, const TAB_Effect&);
    battle::Action& act(const Unit&, int64_t type, int64_t effect, int64_t skill);
    battle::Target& change(battle::Action&, const Unit* by, Unit&, int64_t amount);
    void strike(battle::Action&, const Unit&, Unit&, const TAB_Effect&);
    void addBuff(const Unit& by, Unit&, int64_t id);
    const Lasting* carried(const Unit&, int64_t type) const;  // its first buff of this kind, or null
    bool ended() const;
    int64_t force(const Unit& by, const Unit& target) const;  // the strength of its hits, in percent
};

const TAB_Skill* skillOf(int64_t group) {
    static PairIndex<TAB_Skill> skills(&TAB_Skill::GroupID, &TAB_Skill::Level);
    const auto row = skills(group, 1);
    return row ? &*row : nullptr;
}

void Referee::join(const battle::WarriorInfo& warrior, int side) {
    Unit unit{warrior, side};
    unit.now.id = int64_t(_units.size()) + 1;
    const bool monster = warrior.wtype == monsterType;
    const auto hero = g_tab<TAB_Hero>(warrior.configid);
    unit.camp = monster ? g_tab<TAB_Monster>(warrior.configid)->HeroRace : hero->HeroRace;
    const List values = monster ? g_tab<TAB_Monster>(warrior.configid)->u_InitialAttribute
                                : getHeroBaseInfo(warrior.configid, warrior.star)->u_Attribute;
    const int64_t first = monster ? 2 : LIFE;  // the ids of life, attack, defence and speed follow each other
    const int64_t health = std::max<int64_t>(attribute(values, first), 1);
    unit.attack = std::max<int64_t>(warrior.max_hp * attribute(values, first + 1) / health, warrior.max_hp / 8 + 1);
    unit.speed = attribute(values, first + 3);
    if (_units.size() < _options.strengths.size()) {
        const BattleOptions::Strength& given = _options.strengths[_units.size()];
        unit.attack = given.attack;
        unit.defence = given.defence;
        unit.speed = given.speed;
    }
    if (monster) {
        const auto row = g_tab<TAB_Monster>(warrior.configid);
        for (const int64_t id : {int64_t(row->NormalAttID), int64_t(row->u_SkillID[0]), int64_t(row->u_SkillID[1])})
            if (const auto skill = g_tab<TAB_Skill>(id)) unit.skills.push_back(&*skill);
    } else {
        if (const TAB_Skill* skill = skillOf(hero->NormalAttID)) unit.skills.push_back(skill);
        for (const List group : hero->u_SkillID)
            if (const TAB_Skill* skill = skillOf(group))
                if (isStaged({.atype = skillAction, .configid = effectOf(*skill)})) unit.skills.push_back(skill);
    }
    unit.note = {.id = unit.now.id,
                 .configid = warrior.configid,
                 .star = warrior.star,
                 .position = warrior.position,
                 .lv = warrior.level,
                 .wtype = warrior.wtype,
                 .skinid = warrior.skinid,
                 .atk = side > 0,
                 .aidstarid = warrior.aidstarid};
    _units.push_back(unit);
}

void Referee::makeSide(battle::EntiyInfo& entity, int side) {
    if (entity.warrior.empty()) {
        const auto heroes = g_tabSrc<TAB_Hero>([](const TAB_Hero& hero) { return hero.InitialStar >= 4; });
        static constexpr int64_t SLOTS[] = {2, 4, 6, 7, 9};
        const int64_t level = 60 + draw(60);
        const auto any = [&](int64_t place) {
            const int64_t id = heroes.size() ? heroes[size_t(draw(int64_t(heroes.size())))]->id : 11202;
            return makeWarrior(id, 0, level, place);
        };
        for (const int64_t slot : SLOTS) entity.warrior.push_back(any(side > 0 ? slot : slot + 9));
        if (has(ReinforcementsEnter)) {
            entity.warrior.push_back(any(0));
            entity.warrior.back().wtype = reinforcementType;
        }
        if (has(StarsOfAid)) entity.warrior[0].aidstarid = 14;
        for (const auto& [feature, type] : {std::pair(ArtifactsFight, artifactType), {SupportersFight, supporterType}})
            if (has(feature)) {
                battle::WarriorInfo beside;
                beside.wtype = type;
                beside.configid = (type == artifactType ? 1 : 101) + draw(3);
                beside.battlepower = 5000;
                entity.warrior.push_back(beside);
            }
        entity.name = side > 0 ? "灯街巡夜队" : "旧钟楼来客";
        entity.etype = 2;
        entity.formationid = 1;
        entity.id = side > 0 ? 1 : 2;
    }
    for (battle::WarriorInfo& warrior : entity.warrior) {
        join(warrior, side);
        warrior.id = _units.back().now.id;
    }
}

battle::BattleData Referee::fight() {
    _record.sceneid = 1;
    _record.goundid = _options.ground;
    _record.maxround = _options.rounds;
    _record.atk = _options.atk;
    _record.def = _options.def;
    makeSide(_record.atk, 1);
    makeSide(_record.def, -1);
    for (int64_t round = 1; round <= _options.rounds && !ended(); round++) playRound(round);
    const auto stands = [&](int side) {
        return std::any_of(_units.begin(), _units.end(), [&](auto& unit) { return unit.side == side && unit.alive(); });
    };
    _record.returncode = stands(1) && !stands(-1) ? 1 : 2;
    for (const Unit& unit : _units) _record.notes.push_back(unit.note);
    return std::move(_record);
}

bool Referee::ended() const {
    int standing = 0;
    for (const Unit& unit : _units)
        if (unit.alive()) standing |= unit.side > 0 ? 1 : 2;
    return standing != 3;
}

void Referee::playRound(int64_t number) {
    _record.round.push_back({.round = number});
    _round = &_record.round.back();
    for (const Unit& unit : _units) _round->warrior.push_back(unit.now);
    _volley = has(EmptyVolley) && number == 2 ? 1 : 0;
    tick();
    std::vector<size_t> order;
    for (size_t i = 0; i < _units.size(); i++) order.push_back(i);
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) { return _units[a].speed > _units[b].speed; });
    for (const size_t i : order)
        if (_units[i].alive() && !ended()) turn(_units[i]);
    for (Unit& unit : _units) {  // artifacts every third round, supporters every fourth
        if (ended()) break;
        if (unit.now.wtype == artifactType && number % 3 == 0) cheer(unit);
        if (unit.now.wtype == supporterType && number % 4 == 1) cheer(unit);
    }
    if (!ended()) enter();
    for (Unit& unit : _units)
        for (size_t i = unit.lasting.size(); i-- > 0;)
            if (--unit.lasting[i].rounds <= 0) {
                unit.lasting.erase(unit.lasting.begin() + ptrdiff_t(i));
                unit.now.buffer.erase(unit.now.buffer.begin() + ptrdiff_t(i));
            }
}

battle::Action& Referee::act(const Unit& unit, int64_t type, int64_t effect, int64_t skill) {
    _round->action.push_back({.atype = type,
                              .configid = effect,
                              .fireindex = _volley,
                              .skillid = skill,
                              .costerid = unit.now.id,
                              .position = unit.now.position});
    return _round->action.back();
}

// Writes the change down and carries it out.
battle::Target& Referee::change(battle::Action& action, const Unit* by, Unit& target, int64_t amount) {
    battle::WarriorInfo& now = target.now;
    now.curr_hp = std::clamp<int64_t>(now.curr_hp + amount, 0, now.max_hp);
    if (now.curr_hp == 0) {
        now.buffer.clear();
        target.lasting.clear();
    }
    for (Unit& unit : _units)
        if (by && unit.now.id == by->now.id) (amount < 0 ? unit.note.hurt : unit.note.cure) += std::abs(amount);
    action.target.push_back({.id = now.id,
                             .position = now.position,
                             .off_hp = amount,
                             .max_hp = now.max_hp,
                             .buffer = now.buffer,
                             .curr_hp = now.curr_hp});
    return action.target.back();
}

const Lasting* Referee::carried(const Unit& unit, int64_t type) const {
    for (size_t i = 0; i < unit.lasting.size(); i++)
        if (g_tab<TAB_Buffer>(unit.now.buffer[i].configid)->Type == type) return &unit.lasting[i];
    return nullptr;
}

void Referee::addBuff(const Unit& by, Unit& unit, int64_t id) {
    const auto row = g_tab<TAB_Buffer>(id);
    if (!row || !unit.alive()) return;
    const Lasting lasting{row->LastTime, size_t(&by - _units.data())};
    auto& buffs = unit.now.buffer;
    for (size_t i = 0; i < buffs.size(); i++)
        if (buffs[i].configid == id) {
            buffs[i].layers++;
            unit.lasting[i] = lasting;
            return;
        }
    buffs.push_back({.configid = id, .layers = 1, .id = ++_buffId});
    unit.lasting.push_back(lasting);
}

// Applies the buffs that work at the start of each round, outside of anybody's turn. Burning and bleeding do at most
// half as much damage as a hit by the unit that caused them, however much health the target has.
void Referee::tick() {
    for (Unit& unit : _units)
        for (const int64_t type : {Burning, Bleeding, Recovering}) {
            const Lasting* const found = carried(unit, type);
            if (!found || !unit.alive() || ended()) continue;
            _volley++;
            const Unit& setter = _units[found->setter];
            const int64_t share = unit.now.max_hp / 16 + 1, wound = std::min(share, setter.attack / 2 + 1);
            change(act(unit, buffAction, 100000 + type, 0), &setter, unit, type == Recovering ? share : -wound);
        }
}

static bool isFriendly(const TAB_Effect& effect) { return effect.u_Params[0] >= ToItself; }

std::vector<Unit*> Referee::targetsOf(const Unit& unit, const TAB_Effect& effect) {
    const bool friendly = isFriendly(effect), fallen = effect.Type == REVIVAL_EFFECT;
    std::vector<Unit*> found;
    for (Unit& other : _units)
        if ((other.side == unit.side) == friendly && isPlace(other.now.position) && other.alive() != fallen)
            found.push_back(&other);
    if (effect.u_Params[0] == ToItself) return {&_units[size_t(unit.now.id) - 1]};
    if (friendly)  // the most wounded come first
        std::stable_sort(found.begin(), found.end(), [](Unit* a, Unit* b) {
            return a->now.curr_hp * b->now.max_hp < b->now.curr_hp * a->now.max_hp;
        });
    if (const size_t most = size_t(std::max<int64_t>(effect.u_Params[1], 1)); found.size() > most) found.resize(most);
    return found;
}

static bool counters(int64_t camp, int64_t other) {
    static constexpr int64_t COUNTERED[] = {0, 2, 3, 1, 5, 4};  // index: the camp
    return camp > 0 && camp < int64_t(std::size(COUNTERED)) && COUNTERED[camp] == other;
}

// On a ground with a `BalanceEffect`, both sides hit harder with every round from its `BalanceRound` on.
int64_t Referee::force(const Unit& by, const Unit& target) const {
    constexpr int64_t COUNTER = 25, BALANCE = 20;
    const auto ground = g_tab<TAB_FightGround>(_options.ground);
    int64_t percent = 100;
    if (counters(by.camp, target.camp)) percent += COUNTER;
    if (ground->BalanceEffect) percent += BALANCE * std::max<int64_t>(_round->round + 1 - ground->BalanceRound, 0);
    if (by.side < 0) percent += _options.growth * (_round->round - 1);
    return percent;
}

void Referee::strike(battle::Action& action, const Unit& by, Unit& target, const TAB_Effect& effect) {
    int64_t amount = by.attack * std::max<int64_t>(effect.ParamRatio, 1000) / 10000 * (60 + draw(31)) / 100;
    if (isFriendly(effect)) {
        addBuff(by, target, effect.BuffID);
        change(action, &by, target, effect.Type == HEALING_EFFECT || effect.Type == REVIVAL_EFFECT ? amount : 0);
        return;
    }
    if (target.defence)
        amount = std::max<int64_t>(amount * (by.attack * 100 / (by.attack + target.defence / 2 + 1)) / 100, 1);
    amount = amount * force(by, target) / 100;
    if (by.side < 0 && _options.deadlyAfter && _round->round > _options.deadlyAfter) amount = target.now.max_hp * 2;
    const int64_t luck = draw(100);
    if (luck < 6) {
        change(action, &by, target, 0).flag = {{.flag = Missed, .value = 0}};
    } else if (luck < 9) {
        change(action, &by, target, 0).flag = {{.flag = Immune, .value = 1}};
    } else {
        const bool critical = luck < 30;
        const int64_t absorbed = luck >= 90 ? amount / 4 : 0;
        if (critical) amount = amount * 3 / 2;
        if (effect.BuffID && chance(int(effect.EffectOdds))) addBuff(by, target, effect.BuffID);
        battle::Target& written = change(action, &by, target, absorbed - amount);
        if (critical) written.flag.push_back({.flag = Critical, .value = amount});
        if (absorbed) written.flag.push_back({.flag = Absorbed, .value = absorbed});
    }
}

void Referee::turn(Unit& unit) {
    if (carried(unit, Stunned) || unit.skills.empty()) return;
    const TAB_Skill* skill = unit.skills[carried(unit, Silenced) ? 0 : size_t(draw(int64_t(unit.skills.size())))];
    const auto usual = g_tab<TAB_Effect>(effectOf(*unit.skills[0]));
    auto effect = g_tab<TAB_Effect>(effectOf(*skill));
    std::vector<Unit*> targets = targetsOf(unit, *effect);
    if (targets.empty()) {  // nobody to revive
        effect = usual;
        skill = unit.skills[0];
        targets = targetsOf(unit, *effect);
    }
    _volley++;
    {
        battle::Action action{.atype = skillAction,
                              .configid = effect->id,
                              .fireindex = _volley,
                              .skillid = skill->id,
                              .costerid = unit.now.id,
                              .position = unit.now.position};
        for (Unit* target : targets) strike(action, unit, *target, *effect);
        if (has(Recoil) && skill->Type == ULTIMATE_SKILL && chance(25))
            change(action, nullptr, unit, -unit.now.max_hp / 6);
        _round->action.push_back(action);
    }
    if (has(AttachedActions) && chance(40) && effect->Type != REVIVAL_EFFECT) {
        constexpr int64_t FURTHER = 100001;
        battle::Action& action = act(unit, skillAction, FURTHER, skill->id);
        action.byeffectid = effect->id;
        for (Unit* target : targets)
            if (target->alive() && target->side != unit.side) change(action, &unit, *target, -unit.attack / 5);
        battle::Action& sync = act(unit, syncAction, effect->id, skill->id);
        for (Unit* target : targets) {
            const battle::WarriorInfo& now = target->now;
            sync.target.push_back({.id = now.id,
                                   .position = now.position,
                                   .max_hp = now.max_hp,
                                   .buffer = now.buffer,
                                   .curr_hp = now.curr_hp});
        }
    }
    if (unit.alive() && skill == unit.skills[0] && chance(30) && !ended()) {  // sometimes attacks again without moving
        battle::Action& action = act(unit, skillAction, usual->id, skill->id);
        const auto next = targets[0]->alive() ? std::vector<Unit*>{targets[0]} : targetsOf(unit, *usual);
        for (Unit* target : next) strike(action, unit, *target, *usual);
    }
}

void Referee::assist(Unit& unit, int64_t effect, int64_t skill) {
    const auto row = g_tab<TAB_Effect>(effect);
    if (!row) return;
    _volley++;
    unit.attack = 0;
    for (const Unit& other : _units)
        if (other.side == unit.side) unit.attack = std::max(unit.attack, other.attack / 2);
    const auto targets = targetsOf(unit, *row);
    battle::Action& action = act(unit, skillAction, effect, skill);
    for (Unit* target : targets) strike(action, unit, *target, *row);
}

// Artifacts and supporters use the skill that they have. Without one, an artifact uses the first level of its own
// skill, and a supporter heals.
void Referee::cheer(Unit& unit) {
    constexpr int64_t HEALING = 60000401;
    int64_t skill = unit.now.skill.empty() ? 0 : unit.now.skill[0];
    if (!skill && unit.now.wtype == artifactType) skill = 6000001 + 100 * unit.now.configid;
    assist(unit, skill ? effectOf(*g_tab<TAB_Skill>(skill)) : HEALING, skill);
}

void Referee::enter() {
    for (Unit& unit : _units) {
        if (unit.now.wtype != reinforcementType || isPlace(unit.now.position)) continue;
        for (Unit& fallen : _units) {
            if (fallen.side != unit.side || !isPlace(fallen.now.position) || fallen.alive()) continue;
            _volley++;
            unit.now.position = fallen.now.position;
            fallen.now.position = 0;
            battle::Action& action = act(unit, entranceAction, 0, 0);
            const battle::WarriorInfo& now = unit.now;
            action.target.push_back({.id = now.id,
                                     .position = now.position,
                                     .max_hp = now.max_hp,
                                     .buffer = now.buffer,
                                     .curr_hp = now.curr_hp});
            break;
        }
    }
}
}  // namespace

battle::BattleData makeBattle(uint64_t seed, const BattleOptions& options) { return Referee(seed, options).fight(); }

battle::WarriorInfo makeWarrior(int64_t configid, int64_t star, int64_t level, int64_t place, bool monster) {
    battle::WarriorInfo warrior;
    const auto row = g_tab<TAB_Monster>(configid);
    warrior.wtype = monster ? monsterType : heroType;
    warrior.configid = configid;
    warrior.position = place;
    warrior.level = level;
    warrior.star = monster ? row->InitialStar : star ? star : g_tab<TAB_Hero>(configid)->InitialStar;
    const int64_t health = monster ? attribute(row->u_InitialAttribute, 2)
                                   : attribute(getHeroBaseInfo(configid, warrior.star)->u_Attribute, 18);
    warrior.max_hp = warrior.curr_hp = std::max<int64_t>(monster ? health : health * (10 + level) / 10, 100);
    warrior.battlepower = monster ? row->MonsterFightValue : warrior.max_hp;
    return warrior;
}
