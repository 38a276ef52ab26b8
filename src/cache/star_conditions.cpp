#include "cache/star_conditions.h"

#include <algorithm>

#include "battle/battle_table.h"
#include "frame/numbers.h"
#include "frame/texts.h"
#include "tables/hero.h"
#include "tables/tower.h"

namespace {
enum Kind : int64_t { Victory = 1, FirstByRace, FirstByProfession = 12, Rounds = 20, Health, Formation, NobodyDead };
enum Comparison : int64_t { AtMost = 1, AtLeast };

bool countMeets(const TAB_PurgatoryTask& condition, const std::map<int64_t, int64_t>& counts) {
    const auto found = counts.find(condition.HeroType);
    if (found == counts.end()) return condition.Compare == AtMost;
    if (condition.Compare == AtMost) return found->second <= condition.Progress;
    return condition.Compare == AtLeast && found->second >= condition.Progress;
}

bool battleMeets(const TAB_PurgatoryTask& condition, const StarFacts& facts) {
    if (condition.Type == Rounds) return facts.round <= condition.Progress;
    if (condition.Type == Health) return facts.lowestHealth >= double(condition.Progress);
    return condition.Type == NobodyDead && facts.dead <= (facts.reinforced ? 1 : 0);
}

bool meets(const TAB_PurgatoryTask& condition, const StarFacts& facts) {
    if (condition.Type == Victory) return facts.won;
    if (condition.IsFight == 1) return battleMeets(condition, facts);
    if (condition.Type == Formation) return facts.formationid == condition.Progress;
    if (condition.Type < FirstByRace || condition.Type >= Rounds) return false;
    return countMeets(condition, condition.Type < FirstByProfession ? facts.races : facts.professions);
}
}  // namespace

void StarFacts::addHero(int64_t configid) {
    const auto hero = g_tab<TAB_Hero>(configid);
    races[hero->HeroRace]++;
    professions[hero->HeroType]++;
    dead++;
}

void StarFacts::addFighter(const battle::WarriorInfo& fighter, int64_t health) {
    if (health <= 0) return;
    lowestHealth = std::min(lowestHealth, percentOf(health, fighter.max_hp));
    if (fighter.wtype == heroType) dead--;
}

std::vector<int64_t> StarFacts::met(const List& conditions) const {
    std::vector<int64_t> ids;
    for (const int64_t id : conditions)
        if (meets(*g_tab<TAB_PurgatoryTask>(id), *this)) ids.push_back(id);
    return ids;
}

std::vector<ConditionLine> conditionLines(const List& conditions, const std::vector<int64_t>& met) {
    std::vector<ConditionLine> lines;
    for (const int64_t id : conditions) {
        const auto row = g_tab<TAB_PurgatoryTask>(id);
        lines.push_back({fillSlots(row->s_Describe, {row->Progress}), std::count(met.begin(), met.end(), id) > 0});
    }
    lines.resize(MOST_STARS);
    return lines;
}
