#include "battle/battle_player.h"

static bool contains(std::string_view text, std::string_view word) { return text.find(word) != text.npos; }

const ClipInfo& BattlePlayer::clip(ClipKind kind, const std::string& id, const std::string& name, ClipUse use) {
    const std::string key = std::to_string(int(kind) * 8 + int(use)) + id + "/" + name;
    const auto known = _clips.find(key);
    return known != _clips.end() ? known->second : _clips[key] = clipInfo(kind, id, name, use);
}

void BattlePlayer::animate(const FighterPtr& fighter, const char* name) {
    Fighter& f = *fighter;
    if (f.clip == name && f.clip == "holdon") return;
    f.clip = name;
    f.clipInfo = clip(ClipKind::Anim, f.body, f.clip);
    f.clipAt = 0;
    f.clipSince = now();
    f.clipSpeed = _freezes > 0 && isPlace(f.place()) ? 0 : speed();
    f.nextEvent = 0;
    f.turn++;
    _view.animates(f);
    schedule(fighter);
}

void BattlePlayer::schedule(const FighterPtr& fighter) {
    const Fighter& f = *fighter;
    if (f.clipInfo.loop || f.clipSpeed == 0) return;
    const bool event = f.nextEvent < f.clipInfo.events.size();
    const double at = event ? f.clipInfo.events[f.nextEvent].at : f.clipInfo.length;
    _clock.in((at - f.clipTime(now())) / f.clipSpeed, [this, fighter, event, turn = f.turn] {
        if (fighter->turn != turn) return;
        if (!event) return clipEnd(fighter);
        const std::string name = fighter->clipInfo.events[fighter->nextEvent++].name;
        clipEvent(fighter, name);
        if (fighter->turn == turn) schedule(fighter);
    });
}

void BattlePlayer::setClipSpeed(const FighterPtr& fighter, double speed) {
    Fighter& f = *fighter;
    f.clipAt = f.clipTime(now());
    f.clipSince = now();
    f.clipSpeed = speed;
    f.turn++;
    _view.animates(f);
    schedule(fighter);
}

// All fighters on the grid stand still while a freeze is on. `fly` freezes them for a moment.
void BattlePlayer::freeze(bool on) {
    _freezes += on ? 1 : -1;
    if (_freezes != (on ? 1 : 0)) return;
    for (const FighterPtr& fighter : _places)
        if (fighter) setClipSpeed(fighter, on ? 0 : speed());
}

void BattlePlayer::clipEvent(const FighterPtr& fighter, const std::string& event) {
    const RunPtr run = fighter->run;
    const bool artifact = fighter->warrior.wtype == artifactType;
    if (run && !run->ended) {
        if (artifact ? contains(event, "back") && !contains(event, "faqi") : event == "back") {
            if (artifact)
                _clock.in(.2, [this, fighter, run] {
                    animate(fighter, "holdon");
                    endAction(run);
                });
            else
                returnHome(run);
        } else if (contains(event, "faqi")) {
            const int64_t launches = int64_t(ClipWords(event).words.size()) - 1;
            for (int64_t i = 1; i <= launches; i++) launch(run, {i, launches, 1, 1});
        } else if (!artifact && contains(event, "chufa")) {
            launch(run, ClipWords(event).share());
        } else if (!artifact && contains(event, "rbody")) {
            for (const BattleChange& change : run->step->changes)
                if (change.fighter == fighter) setBuffs(fighter, change.target->buffer);
            transform(fighter, true);
        }
    }
    shake(event, fighter->side);
}

void BattlePlayer::clipEnd(const FighterPtr& fighter) {
    Fighter& f = *fighter;
    if (f.clip == "linkg" && f.run) {
        const RunPtr run = f.run;
        animate(fighter, "go");
        _clock.in(moveTo(f, spotOf(*run->shown, *run->step->action, f.place())), [this, run] {
            camera(*run);
            attack(run);
        });
    } else if (f.clip == "linkb" && f.run) {
        const RunPtr run = f.run;
        animate(fighter, "holdon");
        endAction(run);
    } else if (f.clip == "death") {
        f.shown = f.health > 0;  // revived before it had fallen
        animate(fighter, "holdon");
        _view.changes(f);
    } else if (!f.acting && f.clip != "black" && f.clip != "back" && f.clip != "go") {
        animate(fighter, f.dimmed ? "black" : "holdon");
    }
}

double BattlePlayer::moveTo(Fighter& fighter, const Spot& spot) {
    const double seconds = .2 / speed();
    fighter.from = fighter.to;
    fighter.to = spot;
    fighter.movesSince = now();
    fighter.movesFor = seconds;
    _view.moves(fighter);
    return seconds;
}

// Darkens everybody who neither acts nor is hit, or ends that.
void BattlePlayer::dim(bool on, const battle::Action& action) {
    for (const FighterPtr& fighter : _places) {
        if (!fighter) continue;
        bool involved = fighter->place() == action.position;
        for (const battle::Target& target : action.target) involved |= fighter->place() == target.position;
        if (on ? involved || fighter->health <= 0 || fighter->dimmed : !fighter->dimmed) continue;
        fighter->dimmed = on;
        if (!fighter->acting && fighter->clip != "death") animate(fighter, on ? "black" : "holdon");
        _view.changes(*fighter);
    }
}
