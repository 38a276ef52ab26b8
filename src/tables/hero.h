#pragma once
#include "tables/table.h"

struct TAB_Hero : Row {
    COLUMN(s_Name);
    COLUMN(s_Describe);
    COLUMN(HeroRace);
    COLUMN(HeroType);
    COLUMN(s_HeroTypeInfo);
    COLUMN(s_HeroTypeShow);
    COLUMN(HeroGroup);
    COLUMN(InitialStar);
    COLUMN(StarID);
    COLUMN(BreakID);
    COLUMN(NormalAttID);
    COLUMN(u_SkillID);
    COLUMN(RacialLife);
    COLUMN(RacialAtt);
    COLUMN(RacialDef);
    COLUMN(RacialSpeed);
    COLUMN(u_InitialAttribute);
    COLUMN(s_BossShow);
    COLUMN(u_Equip);
    COLUMN(u_Rune);
    COLUMN(u_Talent);
    COLUMN(Voice);
    COLUMN(Maxlv);
    COLUMN(u_Sacrifice);
    COLUMN(u_PositionLoop);
    COLUMN(SkinId);
    COLUMN(IsCoreHero);
    COLUMN(Quality);
    COLUMN(Sequence);
    COLUMN(AidProject);
};
TABLE(TAB_Hero)

struct TAB_HeroExp : Row {
    COLUMN(Level);
    COLUMN(Exp);
    COLUMN(u_Consume);
};
TABLE(TAB_HeroExp)

struct TAB_HeroMaxLv : Row {
    COLUMN(AdvanceLv);
    COLUMN(u_MaxLv);
};
TABLE(TAB_HeroMaxLv)

struct TAB_HeroRace : Row {
    COLUMN(s_Name);
    COLUMN(u_Point);
};
TABLE(TAB_HeroRace)

struct TAB_StarModel : Row {
    COLUMN(HeroId);
    COLUMN(Star);
    COLUMN(RoleShapesID);
    COLUMN(Icon);
    COLUMN(PictureID);
    COLUMN(Quality);
    COLUMN(Level);
    COLUMN(u_Attribute);
    COLUMN(HandbookDisplay);
    COLUMN(HandbookOrder);
};
TABLE(TAB_StarModel)

struct TAB_Skin : Row {
    COLUMN(HeroId);
    COLUMN(s_Name);
    COLUMN(s_Des);
    COLUMN(SkinType);
    COLUMN(Level);
    COLUMN(s_ModelId);
    COLUMN(EffTime);
    COLUMN(u_Attribute);
    COLUMN(u_Cost);
    COLUMN(u_EffectPerforID);
    COLUMN(u_Resolve);
};
TABLE(TAB_Skin)

struct TAB_BreakThrough : Row {
    COLUMN(BreakID);
    COLUMN(BreakLv);
    COLUMN(MaxLevel);
    COLUMN(LifeMultiple);
    COLUMN(AtkMultiple);
    COLUMN(u_AddAbility);
    COLUMN(u_NeedItem);
    COLUMN(Unlock);
};
TABLE(TAB_BreakThrough)

struct TAB_ElevateStar : Row {
    COLUMN(StarID);
    COLUMN(StarLevel);
    COLUMN(RacialLifeMultiple);
    COLUMN(RacialAttMultiple);
    COLUMN(u_Attribute);
    COLUMN(u_Consume1);
    COLUMN(u_Consume2);
    COLUMN(MaxBreakLv);
    COLUMN(MaxLevel);
    COLUMN(u_Unlock);
    COLUMN(s_Explain);
    COLUMN(u_Sacrifice);
    COLUMN(NeedLv);
    COLUMN(NeedWorldLv);
    COLUMN(u_NeedStar);
};
TABLE(TAB_ElevateStar)

struct TAB_LearnSkill : Row {
    COLUMN(ItemId);
    COLUMN(Lv);
    COLUMN(SkillId);
    COLUMN(u_NeedItem);
    COLUMN(u_Forget);
    COLUMN(u_Cost);
    COLUMN(Job);
    COLUMN(u_TalentType);
    COLUMN(HeroType);
};
TABLE(TAB_LearnSkill)

struct TAB_Evolution : Row {
    COLUMN(EvolutionID);
    COLUMN(NeedLv);
    COLUMN(u_NeedItem);
    COLUMN(EvHeroID);
};
TABLE(TAB_Evolution)

struct TAB_Advance : Row {
    COLUMN(AdvanceID);
    COLUMN(AdvanceLv);
    COLUMN(s_AdvanceTarget);
    COLUMN(u_Display);
    COLUMN(u_AddAbility);
    COLUMN(FeaturesID);
    COLUMN(u_NeedHero);
    COLUMN(NeedSubItem);
    COLUMN(NeedNum);
    COLUMN(u_CostHero);
    COLUMN(u_AddAbilityEx);
    COLUMN(NeedLevel);
};
TABLE(TAB_Advance)

struct TAB_HeroReborn : Row {
    COLUMN(u_Level);
    COLUMN(u_Cost);
};
TABLE(TAB_HeroReborn)

struct TAB_BeReborn : Row {
    COLUMN(StarLv);
    COLUMN(u_ReturnItem);
};
TABLE(TAB_BeReborn)

struct TAB_Inheritance : Row {
    COLUMN(u_Open);
};
TABLE(TAB_Inheritance)

struct TAB_AidProject : Row {
    COLUMN(GroupId);
    COLUMN(StarId);
    COLUMN(LineId);
    COLUMN(Round);
    COLUMN(MorquentRate);
    COLUMN(u_Consume1);
    COLUMN(u_Consume2);
    COLUMN(u_Attribute);
    COLUMN(u_Skill);
    COLUMN(s_Name);
    COLUMN(IconId);
    COLUMN(s_Des);
    COLUMN(SelfStar);
    COLUMN(SelfNum);
    COLUMN(u_ItemReturn);
};
TABLE(TAB_AidProject)

struct TAB_Resonance : Row {
    COLUMN(u_ClearKey);
    COLUMN(ColdDown);
    COLUMN(u_CdClear);
};
TABLE(TAB_Resonance)

struct TAB_Return : Row {
    COLUMN(HeroStar);
    COLUMN(RaceId);
    COLUMN(u_ItemReturn);
    COLUMN(SelfNum);
    COLUMN(u_Cost);
    COLUMN(ReturnStar);
};
TABLE(TAB_Return)

struct TAB_Exchange : Row {
    COLUMN(HeroRace);
    COLUMN(Star);
    COLUMN(HeroNumber);
    COLUMN(u_TargetRace);
    COLUMN(u_Cost);
};
TABLE(TAB_Exchange)

struct TAB_Technology : Row {
    COLUMN(ItemType);
    COLUMN(Level);
    COLUMN(u_Att);
};
TABLE(TAB_Technology)

struct LevelCost {
    int64_t exp = 0, gold = 0;
};

LevelCost heroLevelCost(int64_t level, int64_t levels);  // the cost of so many levels, starting at `level`
