#include <algorithm>

#include "battle/battle_player.h"
#include "tables/artifact.h"

// Collects the action and its parts that haven't been shown yet.
BattlePlayer::RunPtr BattlePlayer::makeRun(Step& step, const FighterPtr& caster) {
    auto run = std::make_shared<BattleRun>();
    run->round = _volleys;
    run->step = &step;
    run->caster = caster;
    begin(step);
    const int64_t type = caster ? caster->warrior.wtype : heroType;
    if (type != artifactType && type != supporterType && step.action->byeffectid == 0)
        for (Step& other : _volleys->at(_at.volley))
            if (&other > &step && !other.claimed && other.action->byeffectid == step.action->configid &&
                other.action->byeffectid != 0 && other.action->atype != syncAction) {
                other.claimed = true;
                begin(other);
                run->attached.push_back(&other);
            }
    return run;
}

void BattlePlayer::stage(Step& step, const FighterPtr& caster) {
    const battle::Action& action = *step.action;
    const RunPtr run = makeRun(step, caster);
    run->shown = run->styled = &*performanceOf(action.configid, caster->warrior);
    const TAB_EffectPerfor& row = *run->shown;
    // A fighter may still stand in the field if its next action was skipped. It goes home now.
    for (const FighterPtr& other : _places)
        if (other && other != caster && !other->acting && other->health > 0 && other->to.kind != Spot::Kind::Home)
            moveTo(*other, {Spot::Kind::Home, other->place(), 0});
    const int64_t type = caster->warrior.wtype;
    const bool onGrid = type != artifactType && type != supporterType;
    if (row.Dark == 0 && (onGrid ? !action.target.empty() : _rules.captions) &&
        g_tab<TAB_Skill>(action.skillid)->Type == ULTIMATE_SKILL)
        _view.caption(*caster, action);
    caster->run = run;
    if (!onGrid) {
        if (const auto skin = g_tab<TAB_ArtifactTrans>(caster->warrior.skinid); type == artifactType && skin)
            if (const auto styled = g_tab<TAB_EffectPerfor>(skin->EffectPerfor)) run->styled = &*styled;
        if (_rules.camera || type == supporterType) camera(*run);
        return type == artifactType ? attack(run) : support(run);
    }
    const auto& volley = _volleys->at(_at.volley);
    const battle::Action* before = _at.action > 1 ? volley[size_t(_at.action) - 2].action : nullptr;
    run->moved = row.WhetherMove > StaysPut && row.WhetherMove <= ToLineAhead && !action.target.empty();
    const bool stands = before && before->position == action.position && !before->target.empty() &&
                        !action.target.empty() && before->target[0].position == action.target[0].position &&
                        (!run->moved || caster->to.kind != Spot::Kind::Home);
    run->goesHome = !action.target.empty() && goesHome(*_round, _at, _rules);
    if (_rules.camera || (type == reinforcementType && !_rules.posesWithoutTarget)) camera(*run);
    const bool opens = !stands && !run->moved && !action.target.empty() &&
                       (_at.action == 1 || _rules.home == BattleRules::Home::Always);
    later(run, caster->busyUntil - now(), [this, run, opens, stands] {
        run->caster->acting = true;
        _view.changes(*run->caster);
        if (run->moved && !stands) return animate(run->caster, "linkg");
        attack(run);
        if (opens) camera(*run);
    });
}

void BattlePlayer::attack(const RunPtr& run) {
    Fighter& caster = *run->caster;
    const TAB_EffectPerfor& row = *run->shown;
    if (run->goesHome) caster.hits = caster.hurt = 0;
    caster.acting = true;
    _view.changes(caster);
    // The picture and its sound belong to the skill itself, whatever skin the fighter has. An artifact's skin has its
    // own.
    const bool artifact = caster.warrior.wtype == artifactType;
    const TAB_EffectPerfor& own =
        artifact ? *run->styled : *g_tab<TAB_EffectPerfor>(g_tab<TAB_Effect>(run->step->action->configid)->PerforID);
    if (own.BigSound > 0) _view.sound(BattleSound::Big, own.BigSound);
    if (own.BigMove > 0 && !artifact) _view.portrait(caster);
    for (const List effect : run->styled->u_ActionEffect)
        if (effect[0] != 0)
            _view.effect({BattleEffect::Use::Pose, run->caster.get(), nullptr, run->styled, effect[0], effect[1],
                          "animation_" + std::to_string(int64_t(effect[2])), speed()});
    if (run->styled->StartSound > 0) _view.sound(BattleSound::Start, run->styled->StartSound);
    if (const char* name = attackOf(artifact && _rules.plainArtifacts ? 1 : row.ActionType); *name)
        return animate(run->caster, name);
    launch(run, {});  // there is no pose to wait for
    returnHome(run);
}

void BattlePlayer::camera(const BattleRun& run) {
    const battle::Action& action = *run.step->action;
    const auto row = g_tab<TAB_EffectPerfor>(g_tab<TAB_Effect>(action.configid)->PerforID);
    dim(row->Dark == 1, action);
    _view.darkens(row->Dark == 1);
    if (row->Camera < 1 || row->Camera > 3) return;
    // The camera looks at the side that is hit, where the attacker runs too.
    const int side = sideOf(action.target.empty() ? action.position : action.target[0].position);
    _view.camera(row->Camera, row->Camera == 3 ? 0 : side > 0 ? 5 : 14, -side);
}

static bool helps(const BattleChange& change, const Fighter& caster) {
    const int64_t amount = change.target->off_hp;
    return amount > 0 || (amount == 0 && sideOf(change.target->position) == caster.side);
}

// Launches the skill once. The events of its cast effects decide when it flies. If no effect has such an event, the
// first one gets that of the default clip.
void BattlePlayer::launch(const RunPtr& run, const Share& share) {
    const TAB_EffectPerfor& row = *run->styled;
    std::vector<std::pair<std::string, std::string>> casts;
    for (const List effect : row.u_StartEffect) {
        if (effect[0] == 0) break;
        casts.emplace_back(std::to_string(int64_t(effect[0])), "animation_" + std::to_string(int64_t(effect[2])));
        const BattleChange* first = run->step->changes.empty() ? nullptr : &run->step->changes[0];
        _view.effect({BattleEffect::Use::Cast, run->caster.get(), first ? first->fighter.get() : nullptr, &row,
                      effect[0], effect[1], casts.back().second, speed(), first && helps(*first, *run->caster)});
    }
    bool told = casts.empty();
    if (told) fly(run, share);
    for (int attempt = 0; attempt < 2 && !told; attempt++)
        for (size_t i = 0; i < (attempt ? 1 : casts.size()); i++)
            for (const ClipEvent& event :
                 clip(ClipKind::Effect, casts[i].first, casts[i].second, attempt ? ClipUse::Cast : ClipUse::None)
                     .events) {
                const bool flies = event.name.find("qishou") != std::string::npos;
                told |= flies;
                if (!flies && attempt) continue;
                later(run, event.at, [this, run, share, flies, name = event.name] {
                    if (flies) {
                        const Share part = ClipWords(name).share();
                        fly(run,
                            {(share.segment - 1) * part.segments + part.segment, share.segments * part.segments, 1, 1});
                    }
                    shake(name, run->caster->side);
                });
            }
}

// The hit reaches the targets, at once or as a projectile. In a series of hits, everybody stands still for a moment
// before each hit but the last.
void BattlePlayer::fly(const RunPtr& run, const Share& share) {
    const TAB_EffectPerfor& row = *run->styled;
    if (row.OrbSound > 0) _view.sound(BattleSound::Orb, row.OrbSound);
    feedCombo(run, share);
    const auto go = [this, run, share] {
        const TAB_EffectPerfor& row = *run->styled;
        const bool bounces = row.OrbEffect > 0 && row.OrbType == BouncingOrb;
        const bool shoots = bounces || (row.OrbEffect > 0 && (row.OrbType == ArcOrb || row.OrbType == StraightOrb));
        const Fighter* from = nullptr;
        double wait = 0;
        for (size_t i = 0; i < run->step->changes.size(); i++) {
            const FighterPtr target = run->step->changes[i].fighter;
            if (!target) continue;
            if (!shoots) {
                hit(run, share, i);
                continue;
            }
            const double seconds = .2 / speed();
            const auto shoot = [this, run, target, from, seconds] {
                _view.shot({run->caster.get(), from, target.get(), run->styled, seconds});
            };
            if (wait > 0)
                later(run, wait, shoot);
            else
                shoot();
            later(run, wait + seconds, [this, run, share, i] { hit(run, share, i); });
            if (bounces) {
                wait += seconds;
                from = target.get();
            }
        }
    };
    if (share.segment == share.segments) return go();
    freeze(true);
    later(run, .06, [this, go] {
        freeze(false);
        go();
    });
}

void BattlePlayer::hit(const RunPtr& run, const Share& share, size_t index) {
    const auto& changes = run->step->changes;
    BattleChange& change = run->step->changes[index];
    const FighterPtr target = change.fighter;
    const bool last = std::none_of(changes.begin() + ptrdiff_t(index) + 1, changes.end(),
                                   [](const BattleChange& later) { return later.fighter != nullptr; });
    const auto landed = [this, run, last, &change](const Share& share) {
        land(change, share);
        if (last)
            for (Step* other : run->attached)
                for (BattleChange& more : other->changes) land(more, share);
    };
    for (const battle::Flag& flag : change.target->flag)
        if (flag.flag == Missed) {
            landed(share);
            const double out = 4. / 30 / speed(), back = 6. / 30 / speed();
            if (target->health <= 0 || target->acting) return;
            animate(target, "back");
            _view.dodges(*target, run->caster->place() < target->place() ? 1 : -1, out, back);
            return _clock.in(out + back, [this, target, turn = target->turn] {
                if (target->turn == turn) animate(target, "holdon");
            });
        }
    const TAB_EffectPerfor& row = *run->styled;
    if (row.HitSound > 0) _view.sound(BattleSound::Hit, row.HitSound);
    const auto show = [&](const List& effect, BattleEffect::Use use) {
        const std::string name = "animation_" + std::to_string(int64_t(effect[2]));
        _view.effect(
            {use, run->caster.get(), target.get(), &row, effect[0], effect[1], name, 1, helps(change, *run->caster)});
        return name;
    };
    for (const List effect : row.u_AuxiliaryEffect)
        if (effect[0] != 0) show(effect, BattleEffect::Use::Beside);
    if (row.u_HitEffect[0] == 0) return landed(share);
    const std::string name = show(row.u_HitEffect, BattleEffect::Use::Hit);
    for (const ClipEvent& event :
         clip(ClipKind::Effect, std::to_string(int64_t(row.u_HitEffect[0])), name, ClipUse::Hit).events)
        later(run, event.at, [this, run, share, landed, name = event.name] {
            if (name.find("hit") == std::string::npos) return shake(name, run->caster->side);
            const Share part = ClipWords(name).share();
            landed({share.segment, share.segments, part.segment, part.segments});
        });
}

// A supporter has no body. Its skill is a single effect in the middle of the field.
void BattlePlayer::support(const RunPtr& run) {
    const TAB_EffectPerfor& row = *run->shown;
    if (row.StartSound > 0) _view.sound(BattleSound::Start, row.StartSound);
    if (row.BigSound > 0) _view.sound(BattleSound::Big, row.BigSound);
    const List effect = row.u_StartEffect[0];
    if (effect[0] == 0) {
        fly(run, {});
        return endAction(run);
    }
    _view.effect({BattleEffect::Use::Cast, run->caster.get(), nullptr, &row, effect[0], effect[1], "animation_0", 1});
    for (const ClipEvent& event :
         clip(ClipKind::Effect, std::to_string(int64_t(effect[0])), "animation_0", ClipUse::Support).events)
        later(run, event.at, [this, run, name = event.name] {
            if (name.find("faqi") != std::string::npos)
                fly(run, {});
            else if (name.find("back") != std::string::npos)
                endAction(run);
        });
}

void BattlePlayer::feedCombo(const RunPtr& run, const Share& share) {
    Fighter& caster = *run->caster;
    if (caster.warrior.wtype == supporterType) return;
    const bool last = share.segment == share.segments;
    int64_t hurt = 0;
    if (last) {
        for (const BattleChange& change : run->step->changes) hurt = sum(hurt, change.target->off_hp);
        for (const Step* other : run->attached)
            for (const BattleChange& change : other->changes)
                if (sideOf(change.target->position) != caster.side) hurt = sum(hurt, change.target->off_hp);
        caster.hurt = sum(caster.hurt, hurt);
    }
    caster.hits += int64_t(run->step->changes.size());
    const bool ends = last && caster.hits > 1 && (run->goesHome || !isPlace(caster.place()));
    _view.combo(caster.hits, caster.place() > 9 ? 0 : hurt, ends ? caster.hurt : 0);
}

void BattlePlayer::returnHome(const RunPtr& run) {
    if (!run->goesHome) return endAction(run);
    const FighterPtr caster = run->caster;
    dim(false, *run->step->action);
    _view.actionOver();
    if (run->moved) animate(caster, "back");
    _clock.in(moveTo(*caster, {Spot::Kind::Home, caster->place(), 0}), [this, run, caster] {
        if (run->moved) return animate(caster, "linkb");
        animate(caster, "holdon");
        endAction(run);
    });
}

void BattlePlayer::endAction(const RunPtr& run) {
    if (run->ended) return;
    run->ended = true;
    Fighter& caster = *run->caster;
    dim(false, *run->step->action);
    _view.actionOver();
    caster.acting = false;
    caster.run = nullptr;
    if (caster.health <= 0 && isPlace(caster.place()) && caster.shown) animate(run->caster, "death");
    _view.changes(caster);
    if (run->flying == 0) landRest(*run);
    _clock.in(.2, [this] { next(); });
}

void BattlePlayer::later(const RunPtr& run, double seconds, Fn what) {
    run->flying++;
    _clock.in(seconds, [this, run, what = std::move(what)] {
        what();
        if (--run->flying == 0 && run->ended) landRest(*run);
    });
}

void BattlePlayer::landRest(const BattleRun& run) {
    landWhole(*run.step);
    for (Step* other : run.attached) landWhole(*other);
}

void BattlePlayer::shake(std::string_view event, int side) {
    const ClipWords name(event);
    for (size_t i = 0; i + 1 < name.words.size(); i++)
        if (name.words[i] == "shakestart") _view.shakes(name.number(i + 1, 0), side);
}
