#include "cache/aid.h"

#include "cache/hero_growth.h"
#include "cache/roster.h"
#include "tables/attribute.h"

AidChain::AidChain(const hero::Hero& hero) : _hero(hero) {
    const int64_t group = g_tab<TAB_Hero>(hero.configid)->AidProject;
    steps = g_tabSrc<TAB_AidProject>([group](const TAB_AidProject& row) { return row.GroupId == group; });
    for (const TAB_AidProject* step : steps)
        if (step->u_Skill.size()) crowns.push_back(step);
}

const TAB_AidProject& AidChain::step(int64_t number) const {
    for (const TAB_AidProject* step : steps)
        if (step->StarId == number) return *step;
    return *g_tab<TAB_AidProject>(-1);
}

std::vector<const TAB_AidProject*> AidChain::line(int64_t number) const {
    std::vector<const TAB_AidProject*> found;
    for (const TAB_AidProject* step : steps)
        if (step->LineId == number) found.push_back(step);
    return found;
}

int64_t AidChain::chosenSkill(const TAB_AidProject& crown) const {
    return crown.u_Skill[size_t(inSlot(_hero.aid_skill_index, crown.StarId) - 1)];
}

static bool isFlat(int64_t attribute) { return g_tab<TAB_Attribute>(attribute)->Percent == 1; }

int64_t AidChain::growth(int64_t attribute, int64_t upToStep) const {
    int64_t sum = 0;
    for (const TAB_AidProject* step : steps)
        for (const List::Pair& gain : step->u_Attribute.pairs())
            if (step->StarId <= upToStep && gain.id == attribute && isFlat(attribute)) sum += gain.count;
    return sum;
}

int64_t AidChain::added(int64_t attribute, int64_t growth) const {
    if (!isFlat(attribute)) return 0;
    const auto star = starStep(_hero);
    const auto broken = breakStep(_hero);
    const int64_t factor = attribute == LIFE_GROWTH     ? star->RacialLifeMultiple * broken->LifeMultiple
                           : attribute == ATTACK_GROWTH ? star->RacialAttMultiple * broken->AtkMultiple
                                                        : 10000 * 10000;
    return int64_t(std::clamp(double(growth) * double(_hero.lv) * double(factor) / 1e12, -1e15, 1e15));
}
