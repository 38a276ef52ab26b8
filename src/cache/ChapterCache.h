#pragma once
#include <optional>

#include "frame/state.h"
#include "proto/box.h"
#include "proto/player.h"
#include "tables/campaign.h"
#include "tables/common.h"

// The player's progress in the campaign, and the content of the idle box.
struct ChapterState : Listener {
    std::optional<int64_t> MaxLevel;  // the highest stage that is cleared
    int64_t nowChapter = 0, nowLevel = 0;
    int64_t req_level = 0;                    // the stage before the one that was last fought
    std::optional<std::string> chapteraward;  // a digit for each chapter, see getChapterStatus
    int64_t boxaward_time = 0;

    struct Gain {
        int64_t id, itemid, itemcount, Quality, Icon;
        std::string name;
    };

    std::vector<box::Box> box, lastbox;   // now, and before the last setBox
    std::vector<Gain> newGetHandlerData;  // what the last setBox has added

    ChapterState();
    bool getLevelState(int64_t level) const { return MaxLevel && level <= *MaxLevel; }  // cleared
    int64_t getNowLevel() const;  // the first uncleared stage of nowChapter, or its last stage
    static std::vector<const TAB_Level*> getLevelDataByChapterId(int64_t chapterId);
    int64_t getChapterStatus(int64_t chapterId) const;  // 0: in progress, 1: reward waits, 2: claimed, -1: not reached

    void setBox(const std::vector<box::Box>&);
    const std::vector<Gain>& calChangeBoxData();

private:
    void takeProgress(const player::Player&);
};

extern Module<ChapterState> ChapterCache;

inline bool g_is_game_back_in = false;  // true while the client is in the background

int64_t seenStage();               // the last cleared stage, without a victory whose battle still runs
RowOf<TAB_Chapter> idleChapter();  // the chapter of the stage after seenStage(), or the last chapter
List idleDropsOf(int64_t stage);   // the drops to preview: of this stage, or of the last earlier one that lists any

// What clearing a stage gives besides its own reward.
struct ExtraReward {
    int64_t stage = 0;  // 0: there is none
    int64_t item = 0, count = 0;
};

ExtraReward extraRewardOf(int64_t stage);
ExtraReward nextExtraReward();  // the first unclaimed one

// --- the idle box, by the server's clock ---

constexpr int64_t IDLE_CURRENCIES[] = {GOLD, ADVENTURE_POINTS, PLAYER_EXPERIENCE, HERO_EXP};
constexpr int64_t QUICK_IDLE_MINUTES = 120;

int64_t incomeOf(int64_t stage, int64_t currency);  // per minute
int64_t idleCap();                                  // seconds until the box is full, by the player's VIP level
int64_t idleSeconds(int64_t cap = idleCap());       // since the box was emptied, at most `cap`
int64_t adventurePointLimit();
bool overflowsAdventurePoints(int64_t more);
