#include "battle/battle_standing.h"

#include <algorithm>

#include "battle/staging.h"

BattleStanding::BattleStanding(std::shared_ptr<const BattleTable> battle, const BattlePosition& at)
    : _battle(std::move(battle)) {
    const auto put = [this](const std::vector<battle::WarriorInfo>& warriors) {
        for (const battle::WarriorInfo& warrior : warriors) _warriors[warrior.id] = {warrior.curr_hp, warrior.buffer};
    };
    put(_battle->atk.warrior);
    put(_battle->def.warrior);
    const battle::Round* round = roundOf(*_battle, at.round);
    if (!round) return;
    put(round->warrior);
    if (at == BattlePosition{}) return;
    std::unordered_map<int64_t, int64_t> counted;  // actions of each volley
    for (const battle::Action& action : round->action) {
        if (!isKnown(action)) continue;
        const BattlePosition here{at.round, action.fireindex, ++counted[action.fireindex]};
        if (here < at || here == at) apply(action);
    }
    _last = at;
}

const BattleStanding::Warrior& BattleStanding::of(int64_t id) const {
    static const Warrior nobody;
    const auto known = _warriors.find(id);
    return known == _warriors.end() ? nobody : known->second;
}

void BattleStanding::follow(const BattlePosition& at) {
    if (!_battle || !(_last < at)) return;
    _last = at;
    const battle::Round* round = roundOf(*_battle, at.round);
    if (!round) return;
    const std::vector<const battle::Action*> volley = volleyOf(*round, at.volley);
    if (at.action >= 1 && at.action <= int64_t(volley.size())) apply(*volley[size_t(at.action - 1)]);
}

void BattleStanding::apply(const battle::Action& action) {
    for (const battle::Target& target : action.target) {
        const auto known = _warriors.find(target.id);
        if (known == _warriors.end()) continue;
        known->second.health = std::max<int64_t>(0, sum(known->second.health, target.off_hp));
        known->second.buffs = target.buffer;
    }
}
