#include "app/campaign/HookHero.h"

#include <utility>

#include "app/campaign/skirmish.h"
#include "frame/edition.h"
#include "kit/field_effects.h"
#include "kit/hit_number.h"
#include "kit/stand.h"
#include "tables/hero.h"
#include "tables/local_data.h"

constexpr float WALK_IN_WAY = 350;
constexpr int OVER_ALL = 999;

static bool says(const std::string& event, const char* word) { return event.find(word) != event.npos; }
static std::string clipOf(const List& effect) { return "animation_" + std::to_string(int64_t(effect[2])); }

HookHero::HookHero(Skirmish& host, const battle::WarriorInfo& warrior)
    : _fightUI(host), _heroData(warrior), _side(sideOf(warrior.position)), _panel(host.panelOf(position())) {
    const std::string body = bodyOf(_heroData);
    _panel.stopAll();
    _panel.setPosition(corner(host.points.home[position()])).setZ(rowOf(position()) * 10);
    _animation = &_panel.show(makeFigure(body));
    _animation->setPosition(host.points.panel.width / 2, 0).setScale(_heroScale);
    player().mirrored(_side < 0);
    player().onEvent = [this](const std::string& name) { eventfunc(name); };
    player().onComplete = [this] { endfunc(); };
    move();
}

Point HookHero::corner(Point feet) const { return {feet.x - _fightUI.points.panel.width / 2, feet.y}; }

Point HookHero::anchor(std::string_view name) const {
    const Point at = player().anchor(name), origin = _panel.position();
    return {origin.x + _fightUI.points.panel.width / 2 + at.x * _heroScale * float(_side),
            origin.y + at.y * _heroScale};
}

Point HookHero::hitPoint(const TAB_EffectPerfor& row) const {
    return anchor(row.HitEffectType == HitsFeet ? "foot" : row.HitEffectType == HitsHead ? "head" : "body");
}

// A monster walks in from the right, and `arrived` starts the fight. In the marlo edition it still walks on then.
void HookHero::moveToFight(Fn arrived) {
    const Point home = _panel.position();
    const float start = home.x + WALK_IN_WAY;
    _panel.setPosition(start, home.y);
    if (!marlo()) return _panel.run(sequence({moveTo(home, 1), call(std::move(arrived))}));
    constexpr float SPEED = 150, REACH = 150;
    const float middle = _fightUI.points.width / 2;
    _panel.run(moveTo({middle, home.y}, (start - middle) / SPEED));
    _panel.after((start - middle - REACH) / SPEED, std::move(arrived));
}

// --- its attack ---

void HookHero::playAttack(int target) {
    const auto skill = skillAtLevel(g_tab<TAB_Hero>(_heroData.configid)->NormalAttID, 1);
    _performance = &*performanceOf(effectOf(*skill), _heroData);
    _attackMonster = target;
    _away = true;
    _panel.setZ(10 * std::max(rowOf(position()), rowOf(target)) + 1);
    if (marlo() || _performance->WhetherMove == StaysPut) return attack();
    _panel.run(
        sequence({moveTo(corner(pointOf(runUpSpot(), _fightUI.points, position())), .1), call([this] { attack(); })}));
}

Spot HookHero::runUpSpot() const {
    const bool beforeWave = _performance->WhetherMove >= ToHitLine;
    battle::Action action;
    for (const int place : beforeWave ? _fightUI.monsters : std::vector{_attackMonster})
        action.target.emplace_back().position = place;
    return spotOf(*_performance, action, position());
}

void HookHero::attack() {
    const char* clip = attackOf(_performance->ActionType);
    player().play(*clip ? clip : "att");
    if (!marlo()) return;
    for (const List effect : _performance->u_ActionEffect)
        if (effect[0] != 0)
            addFieldEffect(_fightUI.effects, ClipUse::Hit, effect[0], OVER_ALL, clipOf(effect), anchor("foot"))
                .setScale(_heroScale);
}

void HookHero::eventfunc(const std::string& name) {
    if (!_performance) return;
    if (name == "back") {
        backFunc();
    } else if (says(name, "faqi")) {
        for (size_t group = 1; group < ClipWords(name).words.size(); group++) effectBegin({});
    } else if (says(name, "chufa")) {
        effectBegin(ClipWords(name).share());
    }
}

void HookHero::endfunc() {
    const std::string clip = player().clip();
    if (clip == "move" || clip == "holdon") return;
    if (clip == "death")
        return _animation->run(sequence({fadeTo(0, .2), call([this] { _animation->setVisible(false); })}));
    holdon();
    backFunc();  // the clip of an art pack may lack the event "back"
}

void HookHero::backFunc() {
    if (!std::exchange(_away, false)) return;
    _panel.setZ(rowOf(position()) * 10);
    _panel.run(
        sequence({moveTo(corner(_fightUI.points.home[position()]), .2), call([this] { _fightUI.checkNextFight(); })}));
}

Point HookHero::castPoint() const {
    const int64_t offset = _performance->SkillOffset;
    const auto at = [&](Spot::Kind kind, int place) {
        return pointOf({kind, place, offset}, _fightUI.points, position());
    };
    switch (_performance->StartEffectType) {
        case CastOnOwn:
            return at(Spot::Kind::SideCentre, _side);
        case CastOnOthers:
            return at(Spot::Kind::SideCentre, -_side);
        case CastInMiddle:
            return at(Spot::Kind::Centre, 0);
        case CastOnTarget: {
            const Point home = _fightUI.points.home[_attackMonster];
            return {home.x - float(offset * _side), home.y};
        }
        default:
            return anchor("hand");
    }
}

void HookHero::effectBegin(const Share& share) {
    if (_performance->u_StartEffect[0][0] == 0) return orbEffect(share);
    for (const List effect : _performance->u_StartEffect) {
        Node& cast = addFieldEffect(_fightUI.effects, ClipUse::Cast, effect[0], OVER_ALL, clipOf(effect), castPoint());
        cast.setScale(marlo() ? _heroScale : 1.5f * _heroScale);
        ClipPlayer::of(cast)->onEvent = [this, target = _attackMonster](const std::string& name) {
            if (says(name, "qishou") && target == _attackMonster) orbEffect(ClipWords(name).share());
        };
    }
}

void HookHero::orbEffect(const Share& share) {
    HookHero* target = _fightUI.getHeroByPos(_attackMonster);
    if (!target) return;
    const TAB_EffectPerfor& row = *_performance;
    if (row.OrbEffect == 0) return target->hitEffect(row, share);
    if (row.OrbType == ChainOrb) return;
    flyShot(_fightUI.effects, row, {anchor("hand"), target->hitPoint(row), _side, _heroScale},
            [target, &row, share] { target->hitEffect(row, row.OrbType == BouncingOrb ? Share{} : share); });
}

void HookHero::hitEffect(const TAB_EffectPerfor& row, const Share& share) {
    if (const List effect = row.u_HitEffect; effect[0] != 0)
        addFieldEffect(_fightUI.effects, ClipUse::Hit, effect[0], effect[1], clipOf(effect), hitPoint(row))
            .setScale(_heroScale);
    showHit(_fightUI.effects, anchor("body"), {.position = _side}, _fightUI.getDamage() / share.segments, share, 0);
    player().play(share.last() ? "death" : "behit");
    if (share.last()) _fightUI.playItemGetAction(anchor("foot"));
}
