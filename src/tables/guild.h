#pragma once
#include "tables/table.h"

struct TAB_Guild : Row {
    COLUMN(Level);
    COLUMN(Exp);
    COLUMN(MemberLimit);
    COLUMN(ViceChairman);
    COLUMN(Vitality);
};
TABLE(TAB_Guild)

struct TAB_GuildActive : Row {
    COLUMN(s_Name);
    COLUMN(ResetType);
    COLUMN(u_Type);
    COLUMN(Time);
    COLUMN(ActiveReward);
    COLUMN(Sourceid);
};
TABLE(TAB_GuildActive)

struct TAB_GuildAuthority : Row {
    COLUMN(Authority);
    COLUMN(Name);
    COLUMN(Notice);
    COLUMN(Click);
    COLUMN(Condition);
    COLUMN(Enlist);
    COLUMN(Apply);
    COLUMN(Appoint_vicechairman);
    COLUMN(Appoint_chairman);
    COLUMN(Dissolve);
    COLUMN(s_AuthName);
    COLUMN(Challenge);  // may buy challenges on the board of difficulties
};
TABLE(TAB_GuildAuthority)

struct TAB_GuildBuild : Row {
    COLUMN(u_NeedItem);
    COLUMN(u_Reward);
    COLUMN(s_Describe);
};
TABLE(TAB_GuildBuild)

struct TAB_GuildContribute : Row {
    COLUMN(Dropid);
    COLUMN(TotalExp);
};
TABLE(TAB_GuildContribute)

struct TAB_GuildLevel : Row {
    COLUMN(s_Name);
    COLUMN(u_HeroId);
    COLUMN(Formationid);
    COLUMN(u_Monster);
    COLUMN(FightGround);
    COLUMN(u_Drop);
    COLUMN(u_RewardDrop);
    COLUMN(Difficulty);     // this and the next only for the board of difficulties
    COLUMN(u_BloodReward);  // tiers: {{percent of the health taken}, {item, count}, {item, count}, {item, count}}
};
TABLE(TAB_GuildLevel)

struct TAB_GuildMembersLv : Row {
    COLUMN(LvActive);
    COLUMN(u_AddAttribute);
    COLUMN(u_Reward);
};
TABLE(TAB_GuildMembersLv)

struct TAB_GuildPvpSkill : Row {
    COLUMN(Profession);
    COLUMN(Sequence);
    COLUMN(Lv);
    COLUMN(Icon);
    COLUMN(Skillid);
    COLUMN(u_NeedItem);
    COLUMN(u_NeedAllSkill);
    COLUMN(s_Name);
};
TABLE(TAB_GuildPvpSkill)

struct TAB_GuildRank : Row {
    COLUMN(s_Name);
    COLUMN(Score);
    COLUMN(u_Reward);
    COLUMN(Add1);
    COLUMN(Add2);
    COLUMN(Add3);
    COLUMN(Add4);
    COLUMN(Sub1);
    COLUMN(Sub2);
    COLUMN(Sub3);
    COLUMN(Sub4);
    COLUMN(SubScore);
    COLUMN(AddScore);
    COLUMN(u_RewardAtk);
    COLUMN(u_RewardBye);
    COLUMN(Icon);
};
TABLE(TAB_GuildRank)

struct TAB_GuildRedEnvelope : Row {
    COLUMN(s_Name);
    COLUMN(CountDown);
    COLUMN(Issued);
    COLUMN(ItemId);
    COLUMN(ItemCount);
    COLUMN(Min);
    COLUMN(Parameter);
    COLUMN(ItemFixedId);
    COLUMN(ItemFixedCount);
    COLUMN(Value);
    COLUMN(TypeId);
};
TABLE(TAB_GuildRedEnvelope)

struct TAB_GuildScore : Row {
    COLUMN(RankMin);
    COLUMN(RankMax);
    COLUMN(u_Reward);
};
TABLE(TAB_GuildScore)

struct TAB_GuildSkill : Row {
    COLUMN(Profession);
    COLUMN(Sequence);
    COLUMN(Empyrean);
    COLUMN(Lv);
    COLUMN(s_Name);
    COLUMN(Icon);
    COLUMN(u_NeedItem);
    COLUMN(u_Attribute);
    COLUMN(GotoSkill);
    COLUMN(NeedOtherEmp);
};
TABLE(TAB_GuildSkill)

struct TAB_GuildZapoReward : Row {
    COLUMN(Reward);
};
TABLE(TAB_GuildZapoReward)
