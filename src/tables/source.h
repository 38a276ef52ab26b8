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

// What the gates of a place ask of the player.
struct PlayerProgress {
    int64_t lv = 0;
    int64_t levelid = -1;    // the highest campaign stage, -1 while it is not known
    int64_t svropenday = 0;  // 1 on the server's first day
    bool guild = false;
};
enum class Gate { Open, Level, Stage, Day, Guild };
Gate closedGate(const TAB_Source&, const PlayerProgress&);  // the first one that is closed
bool isOpen(const TAB_OpenShow&, int64_t lv, int64_t worldLv);
