#pragma once
#include "frame/state.h"
#include "proto/activity.h"

// The awakening trial, special activity 6001: chapters of three bosses each.
struct TrainingState : Listener {
    // `chapterid` is 0 without a chapter. `bossindex`: 1 to 3 the next boss, 0 the reward waits, 4 finished.
    activity::MSG_ACTIVITY_EXTREMETRAINING_RESP TrainingCacheData;

    TrainingState();
    int64_t getEndTime() const;  // end of the last chapter, or 0
    int64_t getEndTimeByChapterId(int64_t chapterid) const;
    std::vector<activity::ChapterChallengeLog> getReport(int64_t bossindex) const;  // in the current chapter
    std::string_view bossName() const;  // the next boss; the last one if all are beaten
};

extern Module<TrainingState> TrainingCache;
