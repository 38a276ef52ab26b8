#pragma once
#include <optional>

#include "frame/state.h"
#include "proto/box.h"
#include "proto/player.h"
#include "tables/campaign.h"
#include "tables/common.h"

// The progress of the campaign by chapters, and what lies in the idle box.
struct ChapterState : Listener {
    std::optional<int64_t> MaxLevel;  // the highest stage that is cleared
    int64_t nowChapter = 0, nowLevel = 0;
    int64_t req_level = 0;                    // the stage before the one that was last fought
    std::optional<std::string> chapteraward;  // a digit for each chapter
    int64_t boxaward_time = 0;

    struct Gain {
        int64_t id, itemid, itemcount, Quality, Icon;
        std::string name;
    };
    std::vector<box::Box> box, lastbox;   // now, and before the last merge
    std::vector<Gain> newGetHandlerData;  // what that merge has added

    ChapterState();
    bool getLevelState(int64_t level) const { return MaxLevel && level <= *MaxLevel; }  // it is cleared
    int64_t getNowLevel() const;  // the first stage of that chapter that is not cleared, or its last
    static std::vector<const TAB_Level*> getLevelDataByChapterId(int64_t chapterId);
    int64_t getChapterStatus(int64_t chapterId) const;  // 1: its reward waits; -1: it is not reached

    void setBox(const std::vector<box::Box>&);
    const std::vector<Gain>& calChangeBoxData();

private:
    void takeProgress(const player::Player&);
};
extern Module<ChapterState> ChapterCache;

inline bool g_is_game_back_in = false;  // while the phone shows something else

int64_t seenStage();               // the last that is cleared; one whose battle still runs unseen does not count yet
RowOf<TAB_Chapter> idleChapter();  // that of the stage after it; of the last one once all are cleared
List idleDropsOf(int64_t stage);   // the preview of that stage, or of the nearest earlier one that has any

// What clearing a stage gives besides its own reward.
struct ExtraReward {
    int64_t stage = 0;  // 0: there is none
    int64_t item = 0, count = 0;
};
ExtraReward extraRewardOf(int64_t stage);
ExtraReward nextExtraReward();  // the first one that is not claimed

// --- the idle box, by the server's clock ---

constexpr int64_t IDLE_CURRENCIES[] = {GOLD, ADVENTURE_POINTS, PLAYER_EXPERIENCE, HERO_EXP};
constexpr int64_t QUICK_IDLE_MINUTES = 120;

int64_t incomeOf(int64_t stage, int64_t currency);  // a minute
int64_t idleCap();                                  // the seconds that the box holds at the player's VIP level
int64_t idleSeconds(int64_t cap = idleCap());       // since it was emptied
int64_t adventurePointLimit();
bool overflowsAdventurePoints(int64_t more);
