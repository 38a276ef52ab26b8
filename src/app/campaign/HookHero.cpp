#include "app/campaign/HookHero.h"

#include "app/campaign/skirmish.h"
#include "frame/edition.h"
#include "kit/field_effects.h"
#include "kit/hit_number.h"
#include "kit/stand.h"
#include "platform/clips/clip_model.h"
#include "tables/hero.h"
#include "tables/local_data.h"

namespace {
constexpr float walkInWay = 350;
constexpr int overAll = 999;
enum : int64_t { ChainOrb = 3, BouncingOrb };

bool says(const std::string& event, const char* word) { return event.find(word) != event.npos; }
std::string clipOf(const List& effect) { return "animation_" + std::to_string(int64_t(effect[2])); }
}  // namespace

HookHero::HookHero(Skirmish& host, const battle::WarriorInfo& warrior)
    : fightUI(host), heroData(warrior), side(sideOf(warrior.position)), panel(host.panelOf(position())) {
    const std::string body = bodyOf(heroData);
    if (marlo() && ClipModel::own(ClipKind::Anim, body)) heroScale = 1;
    panel.stopAll();
    panel.setPosition(corner(host.points.home[position()])).setZ(rowOf(position()) * 10);
    animation = &panel.show(makeFigure(body));
    animation->setPosition(host.points.panel.width / 2, 0).setScale(heroScale);
    player().mirrored(side < 0);
    player().onEvent = [this](const std::string& name) { eventfunc(name); };
    player().onComplete = [this] { endfunc(); };
    move();
}

Point HookHero::corner(Point feet) const { return {feet.x - fightUI.points.panel.width / 2, feet.y}; }

Point HookHero::anchor(std::string_view name) const {
    const Point at = player().anchor(name), origin = panel.position();
    return {origin.x + fightUI.points.panel.width / 2 + at.x * heroScale * float(side), origin.y + at.y * heroScale};
}
Point HookHero::hitPoint(const TAB_EffectPerfor& row) const {
    return anchor(row.HitEffectType == 2 ? "foot" : row.HitEffectType == 3 ? "head" : "body");
}

// In the edition marlo it walks on while it is fought.
void HookHero::moveToFight(Fn arrived) {
    const Point home = panel.position();
    const float start = home.x + walkInWay;
    panel.setPosition(start, home.y);
    if (!marlo()) return panel.run(sequence({moveTo(home, 1), call(std::move(arrived))}));
    constexpr float speed = 150, reach = 150;
    const float middle = fightUI.points.width / 2;
    panel.run(moveTo({middle, home.y}, (start - middle) / speed));
    panel.after((start - middle - reach) / speed, std::move(arrived));
}

// --- its attack ---

void HookHero::playAttack(int target) {
    const auto skill = skillAtLevel(g_tab<TAB_Hero>(heroData.configid)->NormalAttID, 1);
    performance = &*performanceOf(effectOf(*skill), heroData);
    attackMonster = target;
    away = true;
    panel.setZ(10 * std::max(rowOf(position()), rowOf(target)) + 1);
    if (marlo() || performance->WhetherMove == 0) return attack();
    panel.run(
        sequence({moveTo(corner(pointOf(runUpSpot(), fightUI.points, position())), .1), call([this] { attack(); })}));
}

Spot HookHero::runUpSpot() const {
    const bool beforeWave = performance->WhetherMove >= 7;
    battle::Action action;
    for (const int place : beforeWave ? fightUI.monsters : std::vector{attackMonster})
        action.target.emplace_back().position = place;
    return spotOf(*performance, action, position());
}

void HookHero::attack() {
    const char* clip = attackOf(performance->ActionType);
    player().play(*clip ? clip : "att");
    if (!marlo()) return;
    for (const List effect : performance->u_ActionEffect)
        if (effect[0] != 0)
            addFieldEffect(fightUI.effects, ClipUse::Hit, effect[0], overAll, clipOf(effect), anchor("foot"))
                .setScale(heroScale);
}

void HookHero::eventfunc(const std::string& name) {
    if (!performance) return;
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
        return animation->run(sequence({fadeTo(0, .2), call([this] { animation->setVisible(false); })}));
    holdon();
    backFunc();  // an art pack's clip may lack the event
}

void HookHero::backFunc() {
    if (!std::exchange(away, false)) return;
    panel.setZ(rowOf(position()) * 10);
    panel.run(
        sequence({moveTo(corner(fightUI.points.home[position()]), .2), call([this] { fightUI.checkNextFight(); })}));
}

Point HookHero::castPoint() const {
    const int64_t offset = performance->SkillOffset;
    const auto at = [&](Spot::Kind kind, int place) {
        return pointOf({kind, place, offset}, fightUI.points, position());
    };
    switch (performance->StartEffectType) {
        case 2:
            return at(Spot::Kind::SideCentre, side);
        case 3:
            return at(Spot::Kind::SideCentre, -side);
        case 8:
            return at(Spot::Kind::Centre, 0);
        case 9: {
            const Point home = fightUI.points.home[attackMonster];
            return {home.x - float(offset * side), home.y};
        }
        default:
            return anchor("hand");
    }
}

void HookHero::effectBegin(const Share& share) {
    if (performance->u_StartEffect[0][0] == 0) return orbEffect(share);
    for (const List effect : performance->u_StartEffect) {
        Node& cast = addFieldEffect(fightUI.effects, ClipUse::Cast, effect[0], overAll, clipOf(effect), castPoint());
        cast.setScale(marlo() ? heroScale : 1.5f * heroScale);
        ClipPlayer::of(cast)->onEvent = [this, target = attackMonster](const std::string& name) {
            if (says(name, "qishou") && target == attackMonster) orbEffect(ClipWords(name).share());
        };
    }
}

void HookHero::orbEffect(const Share& share) {
    HookHero* target = fightUI.getHeroByPos(attackMonster);
    if (!target) return;
    const TAB_EffectPerfor& row = *performance;
    if (row.OrbEffect == 0) return target->hitEffect(row, share);
    if (row.OrbType == ChainOrb) return;
    flyShot(fightUI.effects, row, {anchor("hand"), target->hitPoint(row), side, heroScale},
            [target, &row, share] { target->hitEffect(row, row.OrbType == BouncingOrb ? Share{} : share); });
}

void HookHero::hitEffect(const TAB_EffectPerfor& row, const Share& share) {
    if (const List effect = row.u_HitEffect; effect[0] != 0)
        addFieldEffect(fightUI.effects, ClipUse::Hit, effect[0], effect[1], clipOf(effect), hitPoint(row))
            .setScale(heroScale);
    showHit(fightUI.effects, anchor("body"), {.position = side}, fightUI.getDamage() / share.segments, share, 0);
    player().play(share.last() ? "death" : "behit");
    if (share.last()) fightUI.playItemGetAction(anchor("body"));
}
