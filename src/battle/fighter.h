#pragma once
#include "battle/staging.h"
#include "platform/clips/clip.h"

struct BattleRun;
struct BattleChange;

// The current state of one fighter. Screens draw it; only BattlePlayer changes it.
struct Fighter {
    battle::WarriorInfo warrior;  // from the current round of the record, including the place
    int side = 1;                 // 1 left, -1 right
    int64_t health = 0;
    std::vector<battle::Buffer> buffs;
    std::string body;  // id of the model; it changes while a buff transforms the fighter
    int64_t transformedBy = 0;

    bool shown = true;    // false for the dead
    bool acting = false;  // hides the level and health above it, as `dimmed` does
    bool dimmed = false;
    bool gone = false;  // another fighter has taken its place

    // The body's animation: it was `clipAt` seconds in when the battle's time was `clipSince`.
    std::string clip = "holdon";
    double clipAt = 0, clipSince = 0, clipSpeed = 1;
    double clipTime(double now) const { return clipAt + (now - clipSince) * clipSpeed; }

    // Where the fighter stands, or the start and end of its movement.
    Spot from, to;
    double movesSince = 0, movesFor = 0;

    int place() const { return int(warrior.position); }
    int64_t most() const { return warrior.max_hp; }
    double percent() const { return warrior.max_hp > 0 ? double(health) * 100 / double(warrior.max_hp) : 0; }

    // Only BattlePlayer uses the members below.
    ClipInfo clipInfo;
    size_t nextEvent = 0;
    int turn = 0;  // increases with every new clip, so that outdated callbacks can be recognised
    double busyUntil = 0;
    int64_t hits = 0, hurt = 0;  // the hits and damage of the current combo
    std::shared_ptr<BattleRun> run;
    std::vector<BattleChange*> open;  // changes that have begun but aren't complete, in the order of the record
};

// One icon for all buffs that share a group, with their layers added up.
struct BuffIcon {
    int64_t group = 0, icon = 0, layers = 0;
};

std::vector<BuffIcon> buffIcons(const std::vector<battle::Buffer>&);
