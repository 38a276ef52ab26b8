#include "practice/rules/blessings.h"

#include <algorithm>

#include "tables/attribute.h"
#include "tables/hero.h"
#include "tables/skill.h"

namespace practice {

static bool isMeant(const Combatant& one, const List& whom) {
    const auto hero = g_tab<TAB_Hero>(one.warrior.configid);
    const int64_t kind = whom[0], wanted = whom[1];
    return one.key && (kind == 1 ? hero->HeroRace == wanted : kind == 2 ? hero->HeroType == wanted : true);
}
// Such as "生命和防御提升8%", "速度提升30点" or "受到的伤害降低15%".
static void keep(std::string_view promise, Combatant& one) {
    const auto says = [promise](std::string_view word) { return promise.find(word) != promise.npos; };
    int64_t number = 0;
    for (const char letter : promise)
        if (isdigit(letter)) number = number * 10 + letter - '0';
    const int64_t share = 100 * (says("降低") ? -number : number);
    if (says("速度")) one.speed += number;
    bool known = says("速度");
    for (const auto& [word, attribute] :
         {std::pair("生命", LIFE_BONUS), {"攻击", ATTACK_BONUS}, {"防御", DEFENCE_BONUS}})
        if (says(word)) {
            one.strengthen(attribute, share);
            known = true;
        }
    if (known) return;
    const bool protects = says("受到") || says("治疗") || says("闪避") || says("抵抗");
    one.strengthen(protects ? LIFE_BONUS : ATTACK_BONUS, std::abs(share));
}

void bless(Side& side, int64_t skillid, const List& whom) {
    static constexpr std::string_view COMMA = "，";
    std::string_view rest = g_tab<TAB_Skill>(skillid)->s_Describe;
    while (!rest.empty()) {
        const std::string_view promise = rest.substr(0, rest.find(COMMA));
        rest.remove_prefix(std::min(promise.size() + COMMA.size(), rest.size()));
        for (Combatant& one : side.fighters)
            if (isMeant(one, whom)) keep(promise, one);
    }
}
}  // namespace practice
