#pragma once
#include "battle/staging.h"
#include "platform/clips/clip.h"

struct BattleRun;
struct BattleChange;

// One warrior of a battle as it stands now. Screens draw it; only the player changes it.
struct Fighter {
    battle::WarriorInfo warrior;  // as the round gave it, the place included
    int side = 1;                 // 1 left, -1 right
    int64_t health = 0;
    std::vector<battle::Buffer> buffs;
    std::string body;  // the model, another one while a buff transforms the fighter
    int64_t transformedBy = 0;

    bool shown = true;    // dead fighters are not
    bool acting = false;  // hides its title, like a field that is darkened around others
    bool dimmed = false;
    bool gone = false;  // its place belongs to another one now

    // The body's animation: it was `clipAt` seconds in when the battle's time was `clipSince`.
    std::string clip = "holdon";
    double clipAt = 0, clipSince = 0, clipSpeed = 1;
    double clipTime(double now) const { return clipAt + (now - clipSince) * clipSpeed; }

    // Where it stands, or from where to where it goes.
    Spot from, to;
    double movesSince = 0, movesFor = 0;

    int place() const { return int(warrior.position); }
    int64_t most() const { return warrior.max_hp; }
    double percent() const { return warrior.max_hp > 0 ? double(health) * 100 / double(warrior.max_hp) : 0; }

    // The rest is the player's.
    ClipInfo clipInfo;
    size_t nextEvent = 0;
    int turn = 0;  // counts the clips that it began
    double busyUntil = 0;
    int64_t hits = 0, hurt = 0;  // of the running combo
    std::shared_ptr<BattleRun> run;
    std::vector<BattleChange*> open;  // begun and not landed to the end, in the order of the record
};

// One icon for all buffs that share a group, with their layers added up.
struct BuffIcon {
    int64_t group = 0, icon = 0, layers = 0;
};
std::vector<BuffIcon> buffIcons(const std::vector<battle::Buffer>&);
