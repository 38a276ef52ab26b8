#pragma once
#include <unordered_map>

#include "battle/battle_table.h"

// Health and buffs of every warrior at some point of a battle, by the record alone. Screens share one, and every action
// counts once.
class BattleStanding {
public:
    struct Warrior {
        int64_t health = 0, most = 0;
        std::vector<battle::Buffer> buffs;
    };
    BattleStanding() = default;
    // As it stands once the action at this position is over; at 1, 1, 1 nothing has happened yet.
    explicit BattleStanding(std::shared_ptr<const BattleTable>, const BattlePosition& = {});

    void follow(const BattlePosition&);  // the action there is over; one that has counted already changes nothing
    const Warrior& of(int64_t id) const;
    bool isOf(const BattleTable& battle) const { return _battle.get() == &battle; }

private:
    std::shared_ptr<const BattleTable> _battle;
    BattlePosition _last{0, 0, 0};
    std::unordered_map<int64_t, Warrior> _warriors;
    void put(const std::vector<battle::WarriorInfo>&);
    void apply(const battle::Action&);
};
