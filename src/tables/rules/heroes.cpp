#include "tables/collection.h"
#include "tables/common.h"
#include "tables/local_data.h"
#include "tables/rules.h"
#include "tables/skill.h"
#include "tables/treasure.h"

REFERS(TAB_RoleModel TAB_RoleTitle, TAB_Attribute, u_AddAttribute)
REFERS(TAB_AidProject TAB_ArtifactSkillUp TAB_ArtifactTrans TAB_ElevateStar TAB_HallowsAdv TAB_HallowsLevel TAB_Skin
           TAB_StarModel,
       TAB_Attribute, u_Attribute)
REFERS(TAB_ArtifactUpgrade TAB_HeartenLevel, TAB_Attribute, u_GrowUpAttribute, u_Attribute)
REFERS(TAB_Hero, TAB_Attribute, u_InitialAttribute)
REFERS(TAB_ArtifactOpen TAB_ArtifactTaskAct, TAB_Drop, Dropid)
REFERS(TAB_TreasureLevel, TAB_Drop, FirstDrop, ResDrop)
REFERS(TAB_RoleExp, TAB_Drop, HeroLvDrop)
REFERS(TAB_ArtifactTrans, TAB_EffectPerfor, EffectPerfor)
REFERS(TAB_Skin TAB_StarModel, TAB_Hero, HeroId)
REFERS(TAB_Lot, TAB_Hero, u_NeedHeroID)
REFERS(TAB_TreasureRule, TAB_Item, ExchangeItem, u_Show)
REFERS(TAB_Hearten, TAB_Item, HolySeal)
REFERS(TAB_LearnSkill, TAB_Item, ItemId, u_NeedItem, u_Cost)
REFERS(TAB_HallowsRule, TAB_Item, JumpItem)
REFERS(TAB_ArtifactRefine TAB_ArtifactSkillUp TAB_ArtifactUpgrade TAB_HeartenLevel TAB_HeartenRefine TAB_HeartenSkill
           TAB_HeroExp,
       TAB_Item, u_Consume)
REFERS(TAB_ElevateStar, TAB_Item, u_Consume2)
REFERS(TAB_AidProject, TAB_Item, u_Consume2, u_ItemReturn)
REFERS(TAB_HallowsAdv TAB_HallowsLevel TAB_Skin TAB_TotemGrade TAB_TotemLevel, TAB_Item, u_Cost)
REFERS(TAB_Return, TAB_Item, u_ItemReturn)
REFERS(TAB_BreakThrough, TAB_Item, u_NeedItem)
REFERS(TAB_Biography TAB_TreasureSuit, TAB_Item, u_Reward)
REFERS(TAB_ProphetCrystal, TAB_Item, u_ShowItem1, u_ShowItem2)
REFERS(TAB_TreasureLevel, TAB_Monster, u_Monster)
REFERS(TAB_LearnSkill, TAB_Skill, SkillId)
REFERS(TAB_AidProject, TAB_Skill, u_Skill)
REFERS(TAB_ArtifactOpen TAB_ArtifactTaskAct, TAB_Source, Jump)
REFERS(TAB_SecretTreasure, screen, s_OpenUI)
REFERS(TAB_ElevateStar TAB_Hero, TAB_Item, u_Sacrifice)
REFERS(TAB_ArtifactTrans, TAB_Item, u_Return)
REFERS(TAB_LearnSkill, TAB_Item, u_Forget)
REFERS(TAB_Treasure, TAB_Item, u_Exchange, u_Sell, u_Synthesis, u_Wash)
REFERS(TAB_ArtifactRefine TAB_ArtifactSkillUp TAB_ArtifactUpgrade TAB_HeartenLevel TAB_HeartenRefine TAB_HeartenSkill,
       amount, u_Material)
REFERS(TAB_ArtifactSmelt, amount, u_Target)
REFERS(TAB_ArtifactTrans, amount, u_Cost, u_ActCost)
REFERS(TAB_HeroReborn TAB_Return, amount, u_Cost)
REFERS(TAB_ProphetCards TAB_ProphetExchange, amount, u_Demand)
REFERS(TAB_Resonance, amount, u_ClearKey, u_CdClear)
REFERS(TAB_Skin, amount, u_Resolve)
REFERS(TAB_TreasureLotteryReward, amount, u_Reward)
REFERS(TAB_TreasureLotteryType, amount, u_Item, u_Cost)
REFERS(TAB_TreasureLotteryWeight, amount, u_Price)

RULE(TAB_Treasure) { mustHave<TAB_Item>(row.id, "its cell", wrong); }

// The next two rules look for a hero's rows in other tables. Without them he has no picture, no next star or no next
// level.
static bool hasLevel(int64_t skill, int64_t level) { return skillAtLevel(skill, level)->Level == level; }

RULE(TAB_Hero) {
    if (const auto item = g_tab<TAB_Item>(row.id); item->ItemType != IT_HERO_ITEM || item->HeroID != row.id)
        wrong({"his cell is missing: TAB_Item[", row.id, "] with ItemType 5001 and his HeroID"});
    if (!getElevateStarInfo(row.StarID, row.InitialStar))
        wrong({"TAB_ElevateStar has no row with StarID ", row.StarID, " and StarLevel ", row.InitialStar});
    if (!hasLevel(row.NormalAttID, 1)) wrong({"NormalAttID: TAB_Skill has no row with GroupID ", row.NormalAttID});
    mustHave<TAB_Biography>(row.id, "his story", wrong);
    for (const int64_t skill : row.u_SkillID) {
        if (!hasLevel(skill, 1)) wrong({"u_SkillID: TAB_Skill has no row with GroupID ", skill});
        for (int64_t level = 1; hasLevel(skill, level + 1); level++)
            if (const auto one = skillAtLevel(skill, level); !one->u_NeedHero[1])
                wrong({"TAB_Skill[", one->id, "] tells the player that it rises no more: u_NeedHero names no star"});
    }
}

RULE(TAB_ElevateStar) {
    const auto hero = g_tab<TAB_Hero>(row.StarID);
    if (!hero) return mustHave<TAB_Hero>(row.StarID, "StarID", wrong);
    if (row.StarLevel > 1 && !getElevateStarInfo(row.StarID, row.StarLevel - 1))
        wrong({"the row of its StarID with StarLevel ", row.StarLevel - 1, " is missing"});
    if (getHeroBaseInfo(row.StarID, row.StarLevel)->Star != row.StarLevel)
        wrong({"TAB_StarModel has no row with HeroId ", row.StarID, " and Star ", row.StarLevel});
    if (!getHeroBreakInfo(hero->BreakID, row.MaxBreakLv))
        wrong({"TAB_BreakThrough has no row with BreakID ", hero->BreakID, " and BreakLv ", row.MaxBreakLv});
    for (const auto& [place, level] : row.u_Unlock.pairs())
        if (const int64_t skill = hero->u_SkillID[size_t(place - 1)]; hasLevel(skill, 1) && !hasLevel(skill, level))
            wrong({"u_Unlock: TAB_Skill has no row with GroupID ", skill, " and Level ", level});
}
