#pragma once
#include "tables/table.h"

struct TAB_Source : Row {
    COLUMN(s_Name);
    COLUMN(s_Describe);
    COLUMN(Icon);
    COLUMN(u_Activity);
    COLUMN(Recommend);
    COLUMN(s_OpenInter);
    COLUMN(WhetherClose);
    COLUMN(WhetherGo);
    COLUMN(s_Belong);
    COLUMN(NeedPlayerLv);
    COLUMN(NeedLevel);
    COLUMN(NeedGuild);
    COLUMN(u_NeedSpecial);
    COLUMN(HeroLevel);
    COLUMN(StarLevel);
    COLUMN(LevelShow);
    COLUMN(FightGround);
    COLUMN(NeedDay);
    COLUMN(OpenWindow);
};
TABLE(TAB_Source)

// Rows that the code refers to: goToPlace(source::Summoning).
namespace source {
enum : int64_t {
    Campaign = 1,
    Guild = 3,
    GuildBuild = 4,
    GuildCopy = 5,
    Summoning = 6,
    Arena = 8,
    Dispatch = 11,
    QuickIdle = 15,
    HeroScreen = 16,
    Research = 19,
    PowerRanks = 25,
    StageRanks = 26,
    TowerRanks = 27,
    ArenaRanks = 29,
    DailyTasks = 37,
    Instances = 45,
    GuildSkills = 52,
    Ladder = 68,
    StageRewards = 69,
    Advice = 70,
    WorldLevel = 71,
    GuildRed = 73,
    Chat = 74,
    IdleBox = 76,
    Cards = 79,
    Purgatory = 81,
    SkinShop = 82,
    Skins = 83,
    ArtifactSkins = 84,
    MainTasks = 89,
    PurgatoryTitles = 93,
    Reinforcements = 114,
    HeroFallback = 119,
    HeroReturn = 120,
    TreasureWar = 124,
    LimitedSummon = 140,
    RuneRefining = 149,
    TreasureSale = 155,
    SupremeFinal = 163,
    GrowthFund = 164,
    Expedition = 165,
    Resolving = 185
};
}

struct TAB_OpenShow : Row {
    COLUMN(Type);
    COLUMN(IosShow);
    COLUMN(s_BtnName);
    COLUMN(s_ImageName);
    COLUMN(BtnParms);
    COLUMN(OpenLv);
    COLUMN(u_OpenParms);
    COLUMN(s_Name);
    COLUMN(s_Icon);
    COLUMN(s_UiName);
    COLUMN(OpenType);
};
TABLE(TAB_OpenShow)

enum TownBuilding : int64_t {  // rows that the code refers to
    MALL_BUILDING = 13,
    SHOP_BUILDING = 14,
    ARENA_BUILDING = 15,
    SUMMON_BUILDING = 16,
    TOWER_BUILDING = 20,
    WORKSHOP_BUILDING = 22,
    COMPANION_BUILDING = 23,
    WHEEL_BUILDING = 24,
    RESONANCE_BUILDING = 25
};

struct TAB_OpenFunction : Row {
    COLUMN(GradeNum);
    COLUMN(Icon);
    COLUMN(s_Name);
    COLUMN(s_Describe);
};
TABLE(TAB_OpenFunction)

struct TAB_OpenSystem : Row {
    COLUMN(GradeNum);
    COLUMN(Icon);
    COLUMN(s_Name);
    COLUMN(s_Describe);
    COLUMN(OpenReward);
    COLUMN(SoureId);
};
TABLE(TAB_OpenSystem)

struct TAB_OpenPosition : Row {
    COLUMN(OpenCheck);
};
TABLE(TAB_OpenPosition)

struct TAB_Recommend : Row {};
TABLE(TAB_Recommend)

// The player's progress, which decides whether a place is open.
struct PlayerProgress {
    int64_t lv = 0;
    int64_t levelid = -1;    // the highest campaign stage, -1 while it is not known
    int64_t svropenday = 0;  // 1 on the server's first day
    bool guild = false;
};
enum class Gate { Open, Level, Stage, Day, Guild };
Gate closedGate(const TAB_Source&, const PlayerProgress&);  // the first one that is closed
bool isOpen(const TAB_OpenShow&, int64_t lv, int64_t worldLv);
