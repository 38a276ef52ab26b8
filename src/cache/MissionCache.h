#pragma once
#include "frame/state.h"
#include "proto/mission.h"

// The `datatype` of mission records and messages.
enum MissionType : int64_t {
    DailyMission = 1,
    AchievementMission,
    AdvancedMission,
    ArtifactMission,
    ArtifactSkinMission,
    MainMission,
    HelpMission,
    ContestMission
};

// Whether `progress` meets `target` by a row's CompareType. With AT_MOST, a goal for ranks, 0 means unranked and fails.
bool meetsTarget(int64_t progress, int64_t target, int64_t compareType);

// The player's tasks of all kinds, in the server's order. Pushes change records and never add any. After a claim the
// push arrives before the answer. The screens that show a task send its claim.
struct MissionState : Listener {
    using Missions = std::vector<mission::Mission>;
    Missions daliyTask;    // TAB_DailyMission
    Missions achievement;  // TAB_Achievement: the current step of each group, none that is claimed
    Missions advanced;     // TAB_AdvAchievement
    Missions magic;        // TAB_ArtifactOpen
    Missions magicSkin;    // TAB_ArtifactTaskAct
    Missions maintask;     // TAB_MainTask
    Missions helptask;     // TAB_SupportTask
    Missions contest;      // TAB_UnrealAchievement

    // Rows whose completion has been announced since a banner last closed by itself.
    std::vector<int64_t> completeDaliyTask, completeTask;

    MissionState();
    void initMission(const mission::MSG_MISSION_GET_LIST_RESP&);
    void updateMission(const mission::Mission& pushed);
    bool isMainTaskDone(int64_t configid) const;  // it is the current main task, and its goal is reached
    void openDailyComplete(bool clear);

    bool reddotHookMain() const { return reddotAchievement() || reddotDaily(); }
    bool reddotAchievement() const;
    bool reddotDaily() const;
    bool reddotDailyActive(int64_t box) const;  // from 1
    bool reddotAdvAchievement() const;
    bool reddotRelieferTask() const;
    bool isRelieferOpen() const;

private:
    Missions* listOf(int64_t datatype);
    void announceDaily(const mission::Mission&);
    void announceAchievement(const mission::Mission&);
    void announceAdvanced(const mission::Mission&);
};

extern Module<MissionState> MissionCache;
