#pragma once
#include "tables/table.h"

struct TAB_Skill : Row {
    COLUMN(GroupID);
    COLUMN(Level);
    COLUMN(s_Name);
    COLUMN(s_Describe);
    COLUMN(Icon);
    COLUMN(Quality);
    COLUMN(Type);
    COLUMN(SkillType);
    COLUMN(CoolDown);
    COLUMN(StartRound);
    COLUMN(u_EffectShow);
    COLUMN(u_NeedHero);
    COLUMN(u_Rarity);
    COLUMN(s_Script);
    COLUMN(FightAdd);
    COLUMN(ScoreAdd);
    COLUMN(SmallIcon);
};
TABLE(TAB_Skill)
constexpr int64_t ULTIMATE_SKILL = 2;  // a Type

struct TAB_Buffer : Row {
    COLUMN(IsShow);
    COLUMN(s_Show);
    COLUMN(Flag);
    COLUMN(Type);
    COLUMN(LastTime);
    COLUMN(BuffIcon);
    COLUMN(CoexistType);
    COLUMN(CoexistValue);
    COLUMN(s_Script);
    COLUMN(u_OverValue);
    COLUMN(u_BuffEffect);
    COLUMN(BuffPoint);
    COLUMN(SceneEffectRound);
    COLUMN(FrozenType);
    COLUMN(Flagshow);
    COLUMN(EffectShow);
    COLUMN(FixedValue);
};
TABLE(TAB_Buffer)

struct TAB_Effect : Row {
    COLUMN(s_Describe);
    COLUMN(Type);
    COLUMN(HurtType);
    COLUMN(u_Params);
    COLUMN(u_ParamVal1);
    COLUMN(ParamOper);
    COLUMN(u_ParamVal2);
    COLUMN(ParamType);
    COLUMN(ParamRatio);
    COLUMN(FixedValue);
    COLUMN(PerforID);
    COLUMN(BuffID);
    COLUMN(EffectOddsType);
    COLUMN(EffectOdds);
    COLUMN(ColourID);
    COLUMN(SycFlag);
};
TABLE(TAB_Effect)
enum : int64_t { HEALING_EFFECT = 2, REVIVAL_EFFECT = 96 };  // of its Types

struct TAB_EffectShow : Row {
    COLUMN(s_EffectName);
    COLUMN(s_Describe);
    COLUMN(s_Type);
};
TABLE(TAB_EffectShow)

struct TAB_EffectPerfor : Row {
    COLUMN(ActionType);
    COLUMN(WhetherMove);
    COLUMN(SkillOffset);
    COLUMN(Camera);
    COLUMN(Dark);
    COLUMN(BigMove);
    COLUMN(s_Show);
    COLUMN(GroupID);
    COLUMN(StartEffectType);
    COLUMN(StartEffectOffset);
    COLUMN(u_StartEffect);
    COLUMN(StartEffectCorrect);
    COLUMN(Start_Flip);
    COLUMN(StartPoint);
    COLUMN(OrbType);
    COLUMN(OrbEffect);
    COLUMN(HitEffectType);
    COLUMN(u_HitEffect);
    COLUMN(AuxiliaryEffectType);
    COLUMN(u_AuxiliaryEffect);
    COLUMN(StartSound);
    COLUMN(OrbSound);
    COLUMN(HitSound);
    COLUMN(BigSound);
    COLUMN(SceneEffectId);
    COLUMN(CardId);
    COLUMN(u_ActionEffect);
};
TABLE(TAB_EffectPerfor)

// Where a fighter runs before it acts (WhetherMove). A line consists of three places side by side.
enum : int64_t {
    StaysPut,
    ToTarget,
    ToOtherFront,
    ToOtherCentre,
    ToMiddle,
    ToOwnCentre,
    ToFirstLine,  // before the place in the first line that is nearest to the target
    ToHitLine,    // the last line that contains a target
    ToLineAhead,  // the line before that one
};

enum : int64_t { CastAtHand = 1, CastOnOwn, CastOnOthers, CastInMiddle = 8, CastOnTarget };  // StartEffectType
enum : int64_t { ArcOrb = 1, StraightOrb, ChainOrb, BouncingOrb };                           // OrbType
enum : int64_t { HitsBody = 1, HitsFeet, HitsHead };  // HitEffectType and AuxiliaryEffectType

struct TAB_ShakeScreen : Row {
    COLUMN(NumX);
    COLUMN(NumY);
    COLUMN(NumLoop);
    COLUMN(NumSpeed);
    COLUMN(u_ShakeMode);
};
TABLE(TAB_ShakeScreen)
