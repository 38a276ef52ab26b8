#include "battle/battle_player.h"

#include <algorithm>

#include "tables/hero.h"
#include "tables/monster.h"

BattlePlayer::BattlePlayer(std::shared_ptr<const BattleTable> table, const BattleRules& rules, BattleView& view)
    : _table(std::move(table)), _rules(rules), _view(view) {}

BattlePlayer::~BattlePlayer() {  // fighters and their runs hold shared pointers to each other
    for (const auto& made : _made)
        if (const FighterPtr fighter = made.lock()) fighter->run.reset();
}

double BattlePlayer::speed() const {
    static constexpr double FACTORS[] = {1, 1.2, 1.5};
    return FACTORS[_speed - 1];
}

void BattlePlayer::setSpeed(int index) { _speed = index >= 1 && index <= 3 ? index : 1; }
const Fighter* BattlePlayer::at(int64_t place) const { return isPlace(place) ? _places[size_t(place)].get() : nullptr; }

const Fighter* BattlePlayer::beside(int64_t type, int side) const {
    const auto found = _beside.find({type, side});
    return found == _beside.end() ? nullptr : found->second.get();
}

BattlePlayer::FighterPtr BattlePlayer::place(battle::WarriorInfo warrior, int64_t place) {
    auto fighter = std::make_shared<Fighter>();
    _made.push_back(fighter);
    if (const auto monster = g_tab<TAB_Monster>(warrior.configid); warrior.wtype == monsterType && monster->SkinId > 0)
        warrior.skinid = monster->SkinId;
    warrior.position = place;
    fighter->side = sideOf(place);
    fighter->health = std::max<int64_t>(warrior.curr_hp, 0);
    fighter->shown = fighter->health > 0;
    fighter->body = bodyOf(warrior);
    fighter->warrior = std::move(warrior);
    fighter->from = fighter->to = {Spot::Kind::Home, int(place), 0};
    if (FighterPtr& old = _places[size_t(place)]; place) {
        if (old) old->gone = true;
        old = fighter;
    }
    return fighter;
}

void BattlePlayer::makeFighters() {
    for (const battle::EntiyInfo* entity : {&_table->atk, &_table->def})
        for (const battle::WarriorInfo& warrior : entity->warrior) {
            const int side = entity == &_table->atk ? 1 : -1;
            const bool onGrid = warrior.wtype != artifactType && warrior.wtype != supporterType;
            if (warrior.wtype == artifactType && beside(artifactType, side)) continue;  // a side has only one artifact
            if (onGrid && isPlace(warrior.position)) {
                place(warrior, warrior.position);
            } else if (warrior.wtype == artifactType || warrior.wtype == supporterType ||
                       warrior.wtype == reinforcementType) {
                const FighterPtr fighter = place(warrior, 0);
                fighter->side = side;
                fighter->shown = true;
                _beside[{warrior.wtype, side}] = fighter;
            }
        }
}

void BattlePlayer::start(BattlePosition from) {
    const int64_t rounds = int64_t(_table->round.size());
    from.round = std::clamp<int64_t>(from.round, 1, std::max<int64_t>(rounds, 1));
    _at = {from.round, 1, 1};
    makeFighters();
    beginRound();
    for (const FighterPtr& fighter : _places)
        if (fighter) _view.appears(*fighter);
    for (const auto& [key, fighter] : _beside) _view.appears(*fighter);
    _view.round(_at.round);
    if (from.volley > 1)
        catchUp(1, from.volley);
    else if (from.round == 1)
        runIn();
    else
        step();
}

// Guests of the battle, or of the prologue's first fight, come in before anything else happens.
void BattlePlayer::runIn() {
    double last = 0;
    int guests = 0;
    for (const FighterPtr& fighter : _places)
        if (fighter && _rules.guestsRunIn && fighter->warrior.reinforcement == 1) {
            fighter->from = fighter->to = {Spot::Kind::Outside, fighter->place(), 0};
            _view.moves(*fighter);
            animate(fighter, "move");
            const double wait = _rules.runInAfter + .01 * ++guests;
            last = std::max(last, wait + .2 / speed());
            _clock.in(wait, [this, fighter] {
                _clock.in(moveTo(*fighter, {Spot::Kind::Home, fighter->place(), 0}),
                          [this, fighter] { animate(fighter, "holdon"); });
            });
        }
    _clock.in(last, [this] { step(); });
}

void BattlePlayer::update(double seconds) {
    if (!_over) _clock.forward(seconds);
}

void BattlePlayer::hold(bool held) {
    _held = held;
    if (!held && _waiting) {
        _waiting = false;
        step();
    }
}

void BattlePlayer::beginRound() {
    _round = roundOf(*_table, _at.round);
    _volleys = std::make_shared<Volleys>();
    if (!_round) return;
    for (const battle::Action& action : _round->action)
        if (action.atype >= skillAction && action.atype <= syncAction) {
            Step step{&action, {}};
            for (const battle::Target& target : action.target) step.changes.push_back({&action, &target, nullptr});
            (*_volleys)[action.fireindex].push_back(std::move(step));
        }
    for (const battle::WarriorInfo& state : _round->warrior) {
        if (!isPlace(state.position) || state.wtype == artifactType || state.wtype == supporterType) continue;
        const auto bench = _beside.find({reinforcementType, sideOf(state.position)});
        if (bench != _beside.end() && bench->second->warrior.id == state.id) _beside.erase(bench);
        FighterPtr fighter = _places[size_t(state.position)];
        if (!fighter || fighter->warrior.id != state.id) {
            const battle::WarriorInfo* other = fighter ? warriorOf(*_round, fighter->warrior.id) : nullptr;
            // It died before the other one took its place.
            if (state.curr_hp <= 0 && other && other->position == state.position) continue;
            fighter = place(state, state.position);
            _view.appears(*fighter);
        }
        refresh(fighter, state);
    }
}

// Replays the volleys before `until` without showing their actions. Only entrances are shown.
void BattlePlayer::catchUp(int64_t volley, int64_t until) {
    _at.volley = volley;
    const auto steps = _volleys->find(volley);
    if (volley >= until || steps == _volleys->end()) return this->step();
    double pause = .5;
    for (Step& step : steps->second) {
        const battle::WarriorInfo* caster = warriorOf(*_round, step.action->costerid);
        if (step.action->atype == syncAction)
            playSync(step);
        else if (step.action->atype == entranceAction && caster && caster->wtype == reinforcementType)
            pause = std::max(pause, enter(step, *caster));
        else
            landWhole(step, true);
    }
    _clock.in(pause, [this, volley, until] { catchUp(volley + 1, until); });
}

void BattlePlayer::next() {
    _view.finished(_at);
    const bool last = size_t(_at.action++) >= _volleys->at(_at.volley).size();
    if (_rules.pause > 0 && last)
        _clock.in(_rules.pause, [this] { step(); });
    else
        step();
}

// A loop and not a recursion, since a record may have any number of actions that take no time.
void BattlePlayer::step() {
    _again = true;
    if (_stepping) return;
    _stepping = true;
    while (_again && !_over) {
        _again = false;
        if (_held) {
            _waiting = true;
        } else if (findStep()) {
            Step& step = _volleys->at(_at.volley)[size_t(_at.action) - 1];
            if (!_asked && _view.waits(_at, *step.action)) {
                _asked = _held = _waiting = true;
            } else {
                _asked = false;
                play(step);
            }
        } else {
            landAll();
            _over = true;
            _clock.clear();
            while (_freezes > 0) freeze(false);
            _view.over();
        }
    }
    _stepping = false;
}

bool BattlePlayer::findStep() {
    while (_round) {
        const auto volley = _volleys->find(_at.volley);
        const bool any = volley != _volleys->end();
        if (any && size_t(_at.action) <= volley->second.size()) return true;
        if (!any && _rules.endsAtGap) return false;
        if (_volleys->count(_at.volley + 1)) {
            _at = {_at.round, _at.volley + 1, 1};
        } else {
            landAll();
            _at = {_at.round + 1, 1, 1};
            beginRound();
            if (_round) _view.round(_at.round);
        }
    }
    return false;
}

BattlePlayer::FighterPtr BattlePlayer::casterOf(const battle::Action& action, const battle::WarriorInfo* caster) const {
    if (caster && (caster->wtype == artifactType || caster->wtype == supporterType)) {
        for (const auto& [key, fighter] : _beside)
            if (key.first == caster->wtype && fighter->warrior.id == caster->id) return fighter;
        return nullptr;
    }
    return isPlace(action.position) ? _places[size_t(action.position)] : nullptr;
}

void BattlePlayer::play(Step& step) {
    const battle::Action& action = *step.action;
    _action = &action;
    _view.begins(_at, action);
    if (_at == BattlePosition{}) aid();
    const battle::WarriorInfo* warrior = warriorOf(*_round, action.costerid);
    const FighterPtr caster = casterOf(action, warrior);
    if (action.atype == syncAction) {
        playSync(step);
    } else if (warrior && warrior->wtype == reinforcementType && action.atype == entranceAction) {
        if (const double seconds = enter(step, *warrior); seconds > 0) return _clock.in(seconds, [this] { next(); });
    } else if (playAttached(step)) {
    } else if (isStaged(action) && isRevival(action, _rules)) {
        return playRevival(step, caster);
    } else if (isStaged(action) && caster && performanceOf(action.configid, caster->warrior) &&
               (!action.target.empty() || _rules.posesWithoutTarget)) {
        return stage(step, caster);
    } else {  // shows only the result of the action and its parts
        const RunPtr run = makeRun(step, caster);
        landRest(*run);
    }
    next();
}

// Handles an action that is part of another one and was applied with it. Parts of an artifact's or supporter's skill
// aren't shown, only applied.
bool BattlePlayer::playAttached(Step& step) {
    if (step.claimed) return true;
    std::vector<const battle::Action*> volley;
    for (const Step& other : _volleys->at(_at.volley)) volley.push_back(other.action);
    const battle::Action* main = mainOf(volley, *step.action);
    if (!main) return false;
    const battle::WarriorInfo* caster = warriorOf(*_round, main->costerid);
    landWhole(step, caster && (caster->wtype == artifactType || caster->wtype == supporterType));
    return true;
}

// Sets the fighters' health to the values from the record. Hits that are still on their way are applied first.
void BattlePlayer::playSync(Step& step) {
    for (const BattleChange& change : step.changes) {
        if (!isPlace(change.target->position)) continue;
        const FighterPtr& fighter = _places[size_t(change.target->position)];
        if (!fighter) continue;
        const int64_t health = std::max<int64_t>(change.target->curr_hp, 0);
        if (!fighter->open.empty()) {
            fighter->open.back()->synced = health;
        } else {
            fighter->health = health;
            _view.changes(*fighter);
        }
    }
}

void BattlePlayer::playRevival(Step& step, const FighterPtr& caster) {
    const RunPtr run = makeRun(step, caster);
    double longest = 0;
    for (BattleChange& change : step.changes) {
        if (!change.fighter || change.fighter->health > 0) {
            land(change, {});
            continue;
        }
        const FighterPtr fighter = change.fighter;
        const auto performance = performanceOf(step.action->configid, fighter->warrior);
        const List effect = performance->u_HitEffect;
        double seconds = 0;
        if (effect[0] != 0) {
            const std::string id = std::to_string(int64_t(effect[0])),
                              name = "animation_" + std::to_string(int64_t(effect[2]));
            seconds = clip(ClipKind::Effect, id, name).length;
            _view.effect({BattleEffect::Use::Revival, caster.get(), fighter.get(), &*performance, effect[0], effect[1],
                          name, 1, true});
        }
        longest = std::max(longest, seconds);
        const auto rise = [this, fighter, &change] {
            moveTo(*fighter, {Spot::Kind::Home, fighter->place(), 0});
            land(change, {});
            animate(fighter, "holdon");
        };
        if (seconds > 0)
            later(run, seconds, rise);
        else
            rise();
    }
    run->ended = true;
    if (run->flying == 0) landRest(*run);
    if (longest == 0) return next();
    _clock.in(longest + .2, [this] { next(); });
}

double BattlePlayer::enter(const Step& step, const battle::WarriorInfo& warrior) {
    const int64_t at = step.action->target.empty() ? 0 : step.action->target[0].position;
    if (!isPlace(at)) return 0;
    if (_places[size_t(at)]) landOpen(*_places[size_t(at)]);
    const bool waited = _beside.erase({reinforcementType, sideOf(at)}) > 0;
    const FighterPtr fighter = place(warrior, at);
    fighter->buffs = warrior.buffer;
    constexpr double SECONDS = .6;
    _view.appears(*fighter);
    if (waited) _view.enters(*fighter, SECONDS);
    return waited ? SECONDS : 0;
}

// Heroes with a star of the aid project are lit up once, before the first action. That action waits for it.
void BattlePlayer::aid() {
    for (const FighterPtr& fighter : _places) {
        if (!fighter || fighter->warrior.wtype == monsterType) continue;
        for (const std::string& name : aidClips(fighter->warrior.configid, fighter->warrior.aidstarid)) {
            fighter->busyUntil = std::max(fighter->busyUntil,
                                          now() + clip(ClipKind::Interface, std::to_string(AID_EFFECT), name).length);
            _view.effect({BattleEffect::Use::Aid, fighter.get(), nullptr, nullptr, AID_EFFECT, -1, name, 1});
        }
    }
}
