#pragma once
#include <cstdint>

#include "frame/value.h"

class BattlePlayer;
class Node;
struct BattlePosition;
struct BattleTable;

// The screens that lie over a battle, as the battle's screen calls them.

// UICombat: shows combos, damage, and what only some modes have.
class CombatHud {
public:
    virtual ~CombatHud() = default;
    virtual void playDribbleNum(int64_t hits, int64_t bossHurt, int64_t total, double speed, int64_t round) = 0;
    virtual void showElements() = 0;
    virtual void setBattleIndex(int64_t index, const Value& battles) = 0;  // of a series; reads their `returncode`
};

// UIThreeStar: shows which conditions of a treasure level are met. Call updateAction after every action.
class StarConditions {
public:
    virtual ~StarConditions() = default;
    virtual void updateAction(int64_t round, const BattlePlayer&) = 0;
};

// UIBigMove: shows the portrait of the fighter who uses an ultimate skill.
class UltimatePortrait {
public:
    virtual ~UltimatePortrait() = default;
    virtual void showBigheroByid(const std::string& picture, int64_t camp, double speed) = 0;
};

// UIBuff and UIBuffShow: show the buffs of all warriors, or of one. They belong to one battle and ignore any other that
// is played over it.
class BuffInspector {
public:
    virtual ~BuffInspector() = default;
    virtual bool shows(const BattleTable&) const = 0;
    virtual void updateAction(int64_t round, int64_t volley, int64_t action) = 0;
    // Switches to the beginning of the next battle of a series. UIBuffShow stays with the old one.
    virtual void changeBattle(std::shared_ptr<BattleTable>, const std::string& left, const std::string& right) {}
};

// Reads the names of both sides from `layout`, the layout of the battle's screen.
void openBuffInspector(Node& layout, std::shared_ptr<BattleTable>, const BattlePosition&, bool againstMonsters);
void updateBuffInspectors(const BattleTable&, const BattlePosition& finished);
void closeBuffInspectors(const BattleTable&);

// Plays the music of what is seen: a battle, the idle stage or the town. Call it when one of them has opened or closed.
void playMusicAround();
