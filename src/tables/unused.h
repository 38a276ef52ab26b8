#pragma once
#include "tables/table.h"

// Tables that are part of the servers' data but that no screen reads. They are listed here so that their files aren't
// reported as unknown.

struct TAB_BackcaveAward : Row {
    COLUMN(RankMin);
    COLUMN(RankMax);
    COLUMN(u_BackcaveAwards);
};
TABLE(TAB_BackcaveAward)

struct TAB_BackcaveDrop : Row {
    COLUMN(DropRate);
    COLUMN(Dropid);
};
TABLE(TAB_BackcaveDrop)

struct TAB_BackcaveFight : Row {
    COLUMN(u_Layer);
    COLUMN(NextLayer);
    COLUMN(FightGround);
    COLUMN(FightRound);
    COLUMN(WinDropid);
};
TABLE(TAB_BackcaveFight)

struct TAB_Crisis : Row {
    COLUMN(s_TypeName);
    COLUMN(Type);
    COLUMN(Difficulty);
    COLUMN(u_Monster);
    COLUMN(FightValueRecommend);
    COLUMN(FirstDrop);
    COLUMN(ResDrop);
    COLUMN(FightGround);
    COLUMN(FightRound);
    COLUMN(ShowMonster);
    COLUMN(ShowIcon);
    COLUMN(u_Attribute);
    COLUMN(u_Skillid);
    COLUMN(u_ShowDrop);
    COLUMN(NeedLv);
    COLUMN(u_FirstDropShow);
};
TABLE(TAB_Crisis)

struct TAB_HuntMain : Row {
    COLUMN(HuntType);
    COLUMN(ThemeID);
    COLUMN(u_OtherID);
    COLUMN(u_CostItem);
    COLUMN(BaseNum);
    COLUMN(BaseOdds);
    COLUMN(AddOdds);
    COLUMN(u_HuntBallCost);
    COLUMN(u_GrandorbCost);
    COLUMN(u_DropShow);
    COLUMN(s_Describe);
};
TABLE(TAB_HuntMain)

struct TAB_HuntEvent : Row {
    COLUMN(HuntType);
    COLUMN(EventType);
    COLUMN(DropID);
    COLUMN(Weight);
};
TABLE(TAB_HuntEvent)

struct TAB_HuntZt : Row {
    COLUMN(ZtID);
    COLUMN(Weight);
    COLUMN(Image);
    COLUMN(CatchOdds);
    COLUMN(CatchNumMin);
    COLUMN(CatchNumMax);
    COLUMN(CatchOddsAdd);
    COLUMN(ThreatMin);
    COLUMN(ThreatMax);
    COLUMN(InitialOdds);
    COLUMN(AddOdds);
    COLUMN(ItemID);
};
TABLE(TAB_HuntZt)

struct TAB_Medal : Row {
    COLUMN(Medal);
    COLUMN(Index);
    COLUMN(s_NameDesc);
    COLUMN(Photoid);
    COLUMN(Mission_place);
    COLUMN(Open);
    COLUMN(s_Name);
    COLUMN(s_Description);
    COLUMN(Type);
    COLUMN(Progress);
    COLUMN(u_Condition);
    COLUMN(Jump_id);
    COLUMN(Dropid);
    COLUMN(s_VipDesc);
    COLUMN(Vipid);
    COLUMN(PlayModel);
    COLUMN(s_ModelName);
};
TABLE(TAB_Medal)

struct TAB_MedalChallenge : Row {
    COLUMN(MedalId);
    COLUMN(u_Monster);
    COLUMN(FightGround);
    COLUMN(FightRound);
    COLUMN(ShowMonster);
    COLUMN(ShowLv);
    COLUMN(FightValueRecommend);
    COLUMN(s_Name);
};
TABLE(TAB_MedalChallenge)

struct TAB_Relic : Row {
    COLUMN(s_RelicName);
    COLUMN(Type);
    COLUMN(Quality);
    COLUMN(ResourcesId);
    COLUMN(BasicYield);
    COLUMN(MainRelicAdd);
    COLUMN(AllRelicAdd);
    COLUMN(CityNum);
    COLUMN(SurvivalTime);
    COLUMN(StarNum);
    COLUMN(Weight);
    COLUMN(PicMid);
    COLUMN(PicOther);
    COLUMN(RobotRate);
    COLUMN(u_RobotNum);
    COLUMN(UseEndurance);
};
TABLE(TAB_Relic)
