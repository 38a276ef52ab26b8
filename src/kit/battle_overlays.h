#pragma once
#include <cstdint>

#include "frame/value.h"

class BattlePlayer;
class Node;
struct BattlePosition;
struct BattleTable;

// What battle screens ask of the screens that lie over them.

// UICombat: combos, damage and what belongs to the mode of the battle.
class CombatHud {
public:
    virtual ~CombatHud() = default;
    virtual void playDribbleNum(int64_t hits, int64_t bossHurt, int64_t total, double speed, int64_t round) = 0;
    virtual void showElements() = 0;
    virtual void setBattleIndex(int64_t index, const Value& battles) = 0;  // of a series; each tells its `returncode`
};

// UIThreeStar: the conditions of a treasure level, judged again after every action.
class StarConditions {
public:
    virtual ~StarConditions() = default;
    virtual void updateAction(int64_t round, const BattlePlayer&) = 0;
};

// UIBigMove: the portrait of the fighter who uses an ultimate skill.
class UltimatePortrait {
public:
    virtual ~UltimatePortrait() = default;
    virtual void showBigheroByid(const std::string& picture, int64_t camp, double speed) = 0;
};

// UIBuff and UIBuffShow: what all warriors carry. They follow one battle, also where another one is played over it.
class BuffInspector {
public:
    virtual ~BuffInspector() = default;
    virtual bool shows(const BattleTable&) const = 0;
    virtual void updateAction(int64_t round, int64_t volley, int64_t action) = 0;
    // The next battle of a series, from its beginning. The details of one warrior keep to the old one.
    virtual void changeBattle(std::shared_ptr<BattleTable>, const std::string& left, const std::string& right) {}
};
// `layout` is the battle screen's, for the names of both sides.
void openBuffInspector(Node& layout, std::shared_ptr<BattleTable>, const BattlePosition&, bool againstMonsters);
void updateBuffInspectors(const BattleTable&, const BattlePosition& finished);
void closeBuffInspectors(const BattleTable&);

void playMusicAround();  // a battle screen has closed: that of another one, of the idle stage or of the town
