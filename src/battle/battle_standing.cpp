#include "battle/battle_standing.h"

#include <algorithm>
#include <utility>

#include "battle/staging.h"

BattleStanding::BattleStanding(std::shared_ptr<const BattleTable> battle, const BattlePosition& at)
    : _battle(std::move(battle)) {
    put(_battle->atk.warrior);
    put(_battle->def.warrior);
    const battle::Round* round = roundOf(*_battle, at.round);
    if (!round) return;
    put(round->warrior);
    if (at == BattlePosition{}) return;
    std::unordered_map<int64_t, int64_t> counted;  // the number of actions so far in each volley
    for (const battle::Action& action : round->action) {
        if (!isKnown(action)) continue;
        const BattlePosition here{at.round, action.fireindex, ++counted[action.fireindex]};
        if (here < at || here == at) apply(action);
    }
    _last = at;
}

void BattleStanding::put(const std::vector<battle::WarriorInfo>& warriors) {
    for (const battle::WarriorInfo& warrior : warriors)
        _warriors[warrior.id] = {warrior.curr_hp, warrior.max_hp, warrior.buffer};
}

const BattleStanding::Warrior& BattleStanding::of(int64_t id) const {
    static const Warrior nobody;
    const auto known = _warriors.find(id);
    return known == _warriors.end() ? nobody : known->second;
}

void BattleStanding::follow(const BattlePosition& at) {
    if (!_battle || !(_last < at)) return;
    const bool begins = at.round != std::exchange(_last, at).round;
    const battle::Round* round = roundOf(*_battle, at.round);
    if (!round) return;
    if (begins) put(round->warrior);  // buffs run out between the rounds
    const std::vector<const battle::Action*> volley = volleyOf(*round, at.volley);
    if (at.action >= 1 && at.action <= int64_t(volley.size())) apply(*volley[size_t(at.action - 1)]);
}

void BattleStanding::apply(const battle::Action& action) {
    for (const battle::Target& target : action.target) {
        const auto known = _warriors.find(target.id);
        if (known == _warriors.end()) continue;
        Warrior& warrior = known->second;
        warrior.health = std::max<int64_t>(0, sum(warrior.health, target.off_hp));
        if (warrior.most > 0) warrior.health = std::min(warrior.health, warrior.most);
        warrior.buffs = target.buffer;
    }
}
