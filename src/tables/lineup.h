#pragma once
#include <array>
#include <map>

#include "tables/ids.h"
#include "tables/table.h"

struct TAB_Arrangment : Row {
    COLUMN(s_Name);
    COLUMN(u_Point);
    COLUMN(NeedLv);
    COLUMN(u_IconShow);
};
TABLE(TAB_Arrangment)

struct TAB_ArrangmentAtt : Row {
    COLUMN(GroupId);
    COLUMN(s_Name);
    COLUMN(s_AttShow);
    COLUMN(s_AttShowLock);
    COLUMN(Icon);
    COLUMN(u_RaceGroup);
    COLUMN(u_AttAdd);
    COLUMN(Priority);
    COLUMN(s_Explain);
};
TABLE(TAB_ArrangmentAtt)

struct TAB_Formation : Row {
    COLUMN(u_Race);
    COLUMN(Icon);
};
TABLE(TAB_Formation)

struct TAB_GotoBattle : Row {
    COLUMN(HeroType);
    COLUMN(u_Arrange);
};
TABLE(TAB_GotoBattle)

struct TAB_Deploy : Row {
    COLUMN(u_Arrange);
};
TABLE(TAB_Deploy)

struct TAB_Defense : Row {
    COLUMN(DefendCoeff);
};
TABLE(TAB_Defense)

struct TAB_SupportAtt : Row {
    COLUMN(s_BuffDes);
};
TABLE(TAB_SupportAtt)

// The line-ups of a player, by `lineuptype`.
enum : int64_t {
    MAIN_LINEUP = 1,
    TOWER_LINEUP = 2,
    GUILD_COPY_LINEUP = 4,
    TRIAL_LINEUP = 5,
    ARENA_LINEUP = 6,
    CHAMPION_LINEUP = 7,
    INVASION_LINEUP = 8,
    LADDER_LINEUP = 9,
    DIMENSION_BOSS_LINEUP = 10,
    ZONE_CHAMPION_LINEUP = 11,
    AWAKENING_LINEUP = 12,
    CHAOS_LINEUP = 13,
    TREASURE_WAR_LINEUP = 14,
    LEAGUE_LINEUP = 15,
    ARTIFACT_LINEUP = 16,  // of the artifact activity
    CONTEST_LINEUP = 17,
    ALL_HERO_LINEUP = 18,
    SUPREME_LINEUP = 19,
    SUPREME_PEAK_LINEUP = 20,
    SUPREME_FINAL_LINEUP = 21,
    EXPEDITION_LINEUP = 22
};

// The line-ups for defence, in the order of their tabs. Hidden ones have no tab, and aren't mentioned when a hero is
// about to leave them.
struct LineType {
    int64_t type;
    TextId name;
    bool shown;
};

constexpr LineType GameLineTypeCK[] = {{MAIN_LINEUP, 309 /*主线*/, true},
                                       {ARENA_LINEUP, 1020 /*道场防守*/, true},
                                       {CHAMPION_LINEUP, 1112 /*武道大会*/, true},
                                       {LADDER_LINEUP, 1027 /*天梯防守*/, true},
                                       {ZONE_CHAMPION_LINEUP, 1523 /*跨服武道大会*/, true},
                                       {LEAGUE_LINEUP, 2351 /*组队联赛*/, true},
                                       {CONTEST_LINEUP, 2543 /*跨服争霸*/, true},
                                       {SUPREME_LINEUP, 2930 /*巅峰段位赛*/, true},
                                       {SUPREME_PEAK_LINEUP, 821 /*巅峰阶段阵容*/, false},
                                       {SUPREME_FINAL_LINEUP, 2939 /*巅峰竞技防守阵容*/, false}};

// The slots of a side are 1 to 9: 1 to 3 stand in front, 4 to 6 in the middle, 7 to 9 in the back.
using Slots = std::array<int64_t, 9>;  // who stands in slot 1, 2, ...; 0 where nobody does

struct Placed {
    int64_t id, heroType;
};

RowOf<TAB_Arrangment> arrangement(int64_t formationid);  // 0 stands for the first one
// Places all heroes anew on the slots of a formation: tanks, warriors, mages and supports, each in the first free one.
Slots gotoBattlePoint(const std::vector<Placed>& heroes, const List& points);
// The free slot that suits one more hero, 0 when there is none.
int64_t freeSlot(int64_t heroType, const List& points, const Slots& taken);

// What the camps (HeroRace) of a side's heroes give together.
std::map<int64_t, const TAB_ArrangmentAtt*> activeHalos(const std::vector<int64_t>& camps);  // the highest tier a group
std::vector<List::Pair> haloBonus(const std::vector<int64_t>& camps);                        // sorted by attribute
RowOf<TAB_Formation> haloBadge(const std::vector<int64_t>& camps);
