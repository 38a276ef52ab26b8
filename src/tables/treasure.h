#pragma once
#include "tables/table.h"

struct TAB_Treasure : Row {
    COLUMN(Type);
    COLUMN(Position);
    COLUMN(Star);
    COLUMN(Grade);
    COLUMN(u_BaseAtt);
    COLUMN(u_RandomAtt);
    COLUMN(u_Wash);
    COLUMN(u_Sell);
    COLUMN(u_Synthesis);
    COLUMN(ExchangeBase);
    COLUMN(u_Exchange);
};
TABLE(TAB_Treasure)

struct TAB_TreasureRule : Row {
    COLUMN(OpenLv);
    COLUMN(OpenWorldLv);
    COLUMN(OpenLv2);
    COLUMN(Star);
    COLUMN(ExchangeGrade);
    COLUMN(WashGrade);
    COLUMN(ExchangeItem);
    COLUMN(u_WashCost);
    COLUMN(u_RandomGrade);
    COLUMN(u_Show);
};
TABLE(TAB_TreasureRule)

struct TAB_TreasureRandomAtt : Row {
    COLUMN(AttType);
    COLUMN(AttMin);
    COLUMN(AttMax);
    COLUMN(u_AttColor);
};
TABLE(TAB_TreasureRandomAtt)

struct TAB_TreasureSuit : Row {
    COLUMN(s_Name);
    COLUMN(u_Reward);
};
TABLE(TAB_TreasureSuit)

struct TAB_TreasureSuitAtt : Row {
    COLUMN(Type);
    COLUMN(Star);
    COLUMN(u_SuitAtt);
};
TABLE(TAB_TreasureSuitAtt)

struct TAB_TreasureLevel : Row {
    COLUMN(Stage);
    COLUMN(Level);
    COLUMN(s_Name);
    COLUMN(Boss);
    COLUMN(u_StarType);
    COLUMN(recommend);
    COLUMN(LevelPicture);
    COLUMN(FirstDrop);
    COLUMN(ResDrop);
    COLUMN(Formationid);
    COLUMN(u_Monster);
};
TABLE(TAB_TreasureLevel)

struct TAB_TreasureStagel : Row {
    COLUMN(s_Name);
    COLUMN(Banner);
    COLUMN(Background);
    COLUMN(Show);
    COLUMN(Progress);
    COLUMN(u_StarPrice);
};
TABLE(TAB_TreasureStagel)

struct TAB_TreasureLotteryReward : Row {
    COLUMN(RewardNum);
    COLUMN(u_Reward);
};
TABLE(TAB_TreasureLotteryReward)

struct TAB_TreasureLotteryType : Row {
    COLUMN(u_Item);
    COLUMN(u_Cost);
};
TABLE(TAB_TreasureLotteryType)

struct TAB_TreasureLotteryWeight : Row {
    COLUMN(u_Price);
    COLUMN(Weight);
    COLUMN(Group);
    COLUMN(Show);
};
TABLE(TAB_TreasureLotteryWeight)

struct TAB_SecretTreasure : Row {
    COLUMN(IconShow);
    COLUMN(s_Des);
    COLUMN(s_Open);
    COLUMN(OpenLv);
    COLUMN(SeverTime);
    COLUMN(u_OpenLv2);
    COLUMN(s_OpenUI);
};
TABLE(TAB_SecretTreasure)

bool treasuresOpen(int64_t lv, int64_t worldLv);

constexpr int64_t LAST_WAR_LEVEL = 10;                                 // of every stage
const TAB_TreasureLevel& treasureLevel(int64_t stage, int64_t level);  // the empty row when there is none
std::vector<const TAB_TreasureLevel*> treasureLevels(int64_t stage);

// What a wash costs beside `u_Wash` with this many locked attributes; more than are listed cost as the last entry.
std::vector<List::Pair> washLockCost(int64_t locks);
// The fee, plus the difference in price if the new treasure is more valuable. If there is no fee, the exchange is free.
std::vector<List::Pair> exchangeCost(const TAB_Treasure& from, const TAB_Treasure& to);
bool canBecome(const TAB_Treasure& from, const TAB_Treasure& to);  // by exchange

// Synthesis: the result of combining three of a treasure (null at the highest star), and how many of their rolled
// attributes the result keeps.
const TAB_Treasure* nextStar(const TAB_Treasure&);
int64_t keptAttributes(const TAB_Treasure&);
