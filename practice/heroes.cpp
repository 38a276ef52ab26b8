#include "practice/heroes.h"

#include <algorithm>

#include "tables/attribute.h"
#include "tables/common.h"
#include "tables/equip.h"
#include "tables/local_data.h"

namespace practice {

static constexpr int64_t LIFE_SHARE = 10;

void HeroValues::add(int64_t attribute, int64_t value) {
    sums[attribute >= 2 && attribute <= 9 ? LIFE + (attribute - 2) % 4 : attribute] += double(value);
}

void HeroValues::add(const List& pairs) {
    for (const auto& [attribute, value] : pairs.pairs()) add(attribute, value);
}

static double part(int64_t tenThousandths) { return tenThousandths ? double(tenThousandths) / 10000 : 1; }

void rateHero(hero::Hero& hero, HeroValues values) {
    const auto row = g_tab<TAB_Hero>(hero.configid);
    values.add(row->u_InitialAttribute);
    for (int64_t level = 1; level <= hero.breaklv; level++)
        values.add(getHeroBreakInfo(row->BreakID, level)->u_AddAbility);
    for (int64_t equipment : hero.equip_hole) values.add(g_tab<TAB_Item>(equipment)->u_AttributeID);
    for (const SuitBonus& suit : suitBonuses(hero.equip_hole)) values.add(suit.bonus[1], suit.bonus[2]);
    for (int64_t level = 1; level <= hero.star; level++)
        values.add(getElevateStarInfo(row->StarID, level)->u_Attribute);
    const auto star = getElevateStarInfo(row->StarID, hero.star);
    const auto step = getHeroBreakInfo(row->BreakID, hero.breaklv);
    const double level = double(hero.lv) / 10000;
    std::map<int64_t, double>& sums = values.sums;
    sums[LIFE] += double(row->RacialLife) * level * part(star->RacialLifeMultiple) * part(step->LifeMultiple);
    sums[ATTACK] += double(row->RacialAtt) * level * part(star->RacialAttMultiple) * part(step->AtkMultiple);
    sums[DEFENCE] += double(row->RacialDef) * level;
    sums[SPEED] += double(row->RacialSpeed) * level;
    double power = double(values.power);
    for (int64_t id = LIFE; id <= SPEED; id++) {
        if (const auto share = sums.find(LIFE_SHARE + id - LIFE); share != sums.end()) {
            sums[id] *= 1 + share->second / 10000;
            sums.erase(share);
        }
        power += sums[id] * g_tab<TAB_Attribute>(id)->f_FightValue;
    }
    hero.attribute.clear();
    for (const auto& [id, value] : sums) hero.attribute.push_back({.id = id, .value = int64_t(value)});
    hero.fight = int64_t(power);
}

void unlockSkills(hero::Hero& hero) {
    for (hero::FixedSkill& skill : hero.fixed_skill) skill.unlock = 1;
    const int64_t track = g_tab<TAB_Hero>(hero.configid)->BreakID;
    for (int64_t level = hero.breaklv + 1; const auto step = getHeroBreakInfo(track, level); level++)
        if (size_t(step->Unlock - 1) < hero.fixed_skill.size()) hero.fixed_skill[size_t(step->Unlock - 1)].unlock = 0;
}

hero::Hero makeHero(int64_t configid, int64_t star, int64_t level) {
    const auto row = g_tab<TAB_Hero>(configid);
    hero::Hero hero;
    hero.configid = configid;
    hero.star = star > row->InitialStar ? std::max(std::min(star, topStar(row->StarID)->StarLevel), row->InitialStar)
                                        : row->InitialStar;
    const auto limits = getElevateStarInfo(row->StarID, hero.star);
    hero.lv = std::max<int64_t>(std::min(level, limits->MaxLevel), 1);
    while (hero.breaklv < limits->MaxBreakLv && hero.lv > getHeroBreakInfo(row->BreakID, hero.breaklv)->MaxLevel &&
           getHeroBreakInfo(row->BreakID, hero.breaklv + 1))
        hero.breaklv++;
    hero.aid_skill_index = {0, 0, 0};
    hero.soul_hole = {-1, -1, -1, -1};
    hero.treasure_hole = hero.equip_hole = {0, 0, 0, 0};
    hero.rune_hole = {0, 0};
    for (size_t i = 0; i < row->u_SkillID.size(); i++)
        hero.fixed_skill.push_back({.unlock = 1, .lv = std::max<int64_t>(limits->u_Unlock[i][1], 1)});
    unlockSkills(hero);
    rateHero(hero);
    return hero;
}

int64_t attributeOf(const hero::Hero& hero, int64_t attribute) {
    for (const hero::Attribute& one : hero.attribute)
        if (one.id == attribute) return one.value;
    return 0;
}
}  // namespace practice
