#pragma once
#include <map>
#include <set>

#include "cache/companions.h"
#include "frame/state.h"

// The support companions: those that the player owns, his free dates, and his progress in the first one's stories.
struct HeartenState : Listener {
    std::map<int64_t, Companion> hearten;  // by config id
    int64_t levelBefore = 0;               // of the companion that the last update changed; 0 if it is new
    int64_t free_time = 0, free_count = 0;
    std::set<int64_t> rewarded;          // chapters whose reward is claimed
    int64_t daily_awarded = -1;          // -1 until the server has sent it
    std::vector<int64_t> operaProgress;  // 1 for each chapter that was watched; kept on the device

    HeartenState();
    static Companion crtInitHearten(int64_t configid);  // a placeholder until the companion's record arrives
    int64_t heartennum() const { return int64_t(hearten.size()); }
    bool owns(int64_t configid) const { return hearten.count(configid); }
    static int64_t mostFreeDates();

    bool isWatched(int64_t chapter) const;
    int64_t watchedCount() const;
    void markWatched(int64_t chapter);
    static void markOpenChaptersSeen();

    bool reddotDailyReward() const { return hearten.empty() && daily_awarded == 0; }
    bool reddotSupImportActivate() const;
    bool redddotSupImportOpraLevel(int64_t chapter) const;
    bool redddotSupImportOpraReward(int64_t chapter) const { return isWatched(chapter) && !rewarded.count(chapter); }
    bool redddotSupImportOpra(int64_t chapter) const;
    bool reddotHeartenOpen() const;
    bool redddotSupImportMain() const;
    bool reddotSupportFree() const { return free_count == mostFreeDates(); }
    bool reddotHeartenDate(int64_t configid) const { return canStep(configid, dateStep); }
    bool reddotHeartenGift(int64_t configid) const;
    bool reddotHeartenSkill(int64_t configid) const { return canStep(configid, skillStep); }
    bool reddotHeartenGood(int64_t configid) const { return canStep(configid, favourStep); }
    bool reddotHeartenEach(int64_t configid) const;
    bool reddotSupportMain() const;

private:
    void takeList(const hearten::MSG_HEARTEN_LIST_RESP&);
    void takeUpdate(const Companion&);
    void loadProgress();
    void storeProgress() const;
    bool canStep(int64_t configid, GrowthStep (*step)(const Companion&)) const;
    template <class... Answers>
    void updateHeroesOn();
    template <class... Answers>
    void followDatesOn();
};

extern Module<HeartenState> HeartenCache;
