#include <algorithm>

#include "battle/battle_player.h"
#include "tables/hero.h"

std::vector<BuffIcon> buffIcons(const std::vector<battle::Buffer>& buffs) {
    std::vector<BuffIcon> groups;
    for (const battle::Buffer& buff : buffs) {
        const auto row = g_tab<TAB_Buffer>(buff.configid);
        if (!row) continue;
        const auto group = std::find_if(groups.begin(), groups.end(),
                                        [&](const BuffIcon& known) { return known.group == row->EffectShow; });
        if (group != groups.end())
            group->layers = sum(group->layers, buff.layers);
        else
            groups.push_back(
                {row->EffectShow, row->Flagshow == 1 || row->Flagshow == 2 ? row->BuffIcon : 0, buff.layers});
    }
    groups.erase(std::remove_if(groups.begin(), groups.end(), [](const BuffIcon& group) { return group.icon == 0; }),
                 groups.end());
    return groups;
}

// Starts the step's changes. They apply to the fighters who stand at the places now.
void BattlePlayer::begin(Step& step) {
    for (BattleChange& change : step.changes) {
        if (change.begun) continue;
        change.begun = true;
        if (isPlace(change.target->position)) change.fighter = _places[size_t(change.target->position)];
        if (change.fighter) change.fighter->open.push_back(&change);
    }
}

// True if both changes come from one skill and can be applied in parallel, part by part. If one heals and the other
// hurts, their order matters.
static bool together(const BattleChange& begun, const BattleChange& next) {
    const battle::Action &a = *begun.action, &b = *next.action;
    return begun.buffed && b.byeffectid != 0 && (a.configid == b.byeffectid || a.byeffectid == b.byeffectid) &&
           a.fireindex == b.fireindex && (begun.target->off_hp > 0) == (next.target->off_hp > 0);
}

// Applies a part of a recorded change. The changes of one fighter are applied in the order of the record, so unfinished
// earlier ones are completed first.
void BattlePlayer::land(BattleChange& change, const Share& share, bool silent) {
    if (change.done || !change.fighter) return;
    const FighterPtr fighter = change.fighter;
    Fighter& f = *fighter;
    landOpen(f, &change);
    const battle::Target& target = *change.target;
    const bool missed =
        std::any_of(target.flag.begin(), target.flag.end(), [](auto& flag) { return flag.flag == Missed; });
    int64_t amount = missed ? 0 : share.of(target.off_hp) - change.landed;
    if ((target.off_hp > 0) != (amount > 0)) amount = 0;  // the same event can come twice
    change.landed += amount;
    change.done = share.last();
    if (change.done) f.open.erase(std::remove(f.open.begin(), f.open.end(), &change), f.open.end());
    if (f.gone) return;

    const bool rises = f.health <= 0 && amount > 0;
    f.health = std::max<int64_t>(sum(f.health, amount), 0);
    if (amount > 0 && f.most() > 0) f.health = std::min(f.health, std::max<int64_t>(f.most(), 0));
    if (rises) {
        f.shown = true;
        if (f.to.kind != Spot::Kind::Home) moveTo(f, {Spot::Kind::Home, f.place(), 0});
    }
    if (silent) {
        if (f.health <= 0) f.shown = false;
    } else {
        if (amount < 0 && !f.acting && f.clip != "death") {
            if (f.health <= 0 && change.done)
                animate(fighter, "death");
            else
                animate(fighter, "behit");
        }
        _view.hit(f, target, amount, share, change.action->configid);
    }
    if (!change.buffed && (_rules.buffsLast ? change.done : true)) {
        change.buffed = true;
        if (f.health > 0 && showsBuffs(change.action->configid)) setBuffs(fighter, target.buffer);
    }
    if (change.done && change.synced) f.health = *change.synced;
    _view.changes(f);
}

void BattlePlayer::landWhole(Step& step, bool silent) {
    begin(step);
    for (BattleChange& change : step.changes) land(change, {}, silent);
}

void BattlePlayer::landOpen(Fighter& fighter, const BattleChange* until) {
    for (size_t i = 0; i < fighter.open.size() && fighter.open[i] != until;)
        if (until && together(*fighter.open[i], *until)) {
            i++;
        } else {
            land(*fighter.open[i], {});
            i = 0;
        }
}

void BattlePlayer::landAll() {
    for (const FighterPtr& fighter : _places)
        if (fighter) landOpen(*fighter);
}

void BattlePlayer::setBuffs(const FighterPtr& fighter, const std::vector<battle::Buffer>& buffs) {
    int before = 0;
    for (const battle::Buffer& buff : buffs) {
        const auto& held = fighter->buffs;
        const bool known = std::any_of(held.begin(), held.end(), [&](const battle::Buffer& old) {
            return old.configid == buff.configid && old.layers >= buff.layers;
        });
        if (!known && g_tab<TAB_Buffer>(buff.configid)) _view.gains(*fighter, buff, before);
        before++;
    }
    fighter->buffs = buffs;
    transform(fighter, false);
}

// A fighter changes its body only at certain moments, but gets its own back as soon as the buff ends.
void BattlePlayer::transform(const FighterPtr& fighter, bool into) {
    constexpr int64_t TRANSFORMATION = 108;
    const battle::Buffer* found = nullptr;
    for (const battle::Buffer& buff : fighter->buffs)
        if (!found && g_tab<TAB_Buffer>(buff.configid)->Type == TRANSFORMATION) found = &buff;
    std::string body = fighter->body;
    if (!found && fighter->transformedBy) {
        fighter->transformedBy = 0;
        body = bodyOf(fighter->warrior);
    } else if (found && into && !fighter->transformedBy) {
        fighter->transformedBy = found->configid;
        if (const int64_t model = g_tab<TAB_Buffer>(found->configid)->FixedValue; model > 0)
            body = std::to_string(model).append(g_tab<TAB_Skin>(fighter->warrior.skinid)->s_ModelId);
    }
    if (body == fighter->body) return;
    fighter->body = body;
    _view.changes(*fighter);
}

void BattlePlayer::refresh(const FighterPtr& fighter, const battle::WarriorInfo& state) {
    Fighter& f = *fighter;
    const int64_t skin = f.warrior.skinid;
    f.warrior = state;
    if (state.wtype == monsterType) f.warrior.skinid = skin;
    f.health = std::max<int64_t>(state.curr_hp, 0);
    if (f.health > 0) {
        f.shown = true;
        if (f.clip == "death") animate(fighter, "holdon");
        setBuffs(fighter, state.buffer);
        transform(fighter, true);
    } else if (f.clip != "death") {
        f.shown = false;
    }
    _view.changes(f);
}
