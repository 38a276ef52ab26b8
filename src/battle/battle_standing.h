#pragma once
#include <unordered_map>

#include "battle/battle_table.h"

// The health and buffs of all warriors at one point of a battle, calculated from the record. Several screens share one
// object, and each action is applied only once.
class BattleStanding {
public:
    struct Warrior {
        int64_t health = 0, most = 0;
        std::vector<battle::Buffer> buffs;
    };

    BattleStanding() = default;
    // The state after the action at this position. At 1, 1, 1 it is the state before the first action.
    explicit BattleStanding(std::shared_ptr<const BattleTable>, const BattlePosition& = {});

    void follow(const BattlePosition&);  // applies the action at this position, unless that has been done already
    const Warrior& of(int64_t id) const;
    bool isOf(const BattleTable& battle) const { return _battle.get() == &battle; }

private:
    std::shared_ptr<const BattleTable> _battle;
    BattlePosition _last{0, 0, 0};
    std::unordered_map<int64_t, Warrior> _warriors;
    void put(const std::vector<battle::WarriorInfo>&);
    void apply(const battle::Action&);
};
