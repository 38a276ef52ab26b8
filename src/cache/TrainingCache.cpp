#include "cache/TrainingCache.h"

#include "frame/texts.h"
#include "tables/activity.h"
#include "tables/hero.h"
#include "tables/monster.h"

using namespace activity;

Module<TrainingState> TrainingCache;

TrainingState::TrainingState() {
    onAny([this](const MSG_ACTIVITY_EXTREMETRAINING_RESP& answer) {
        if (answer.returncode) return void(TrainingCacheData.chapterid = 0);
        TrainingCacheData = answer;
        TrainingCacheData.sinfo.activityname = g_str_i188n(answer.sinfo.activityname);
        TrainingCacheData.sinfo.des = g_str_i188n(answer.sinfo.des);
    });
    on([this](const MSG_ACTIVITY_EXTREMETRAINING_CHALLENGE_RESP& answer) {
        TrainingCacheData.chapterid = answer.chapterid;
        TrainingCacheData.bossindex = answer.bossindex;
    });
    on([this](const MSG_ACTIVITY_EXTREMETRAINING_GETREWARD_RESP& answer) {
        TrainingCacheData.chapterid = answer.chapterid;
        TrainingCacheData.bossindex = answer.bossindex;
        TrainingCacheData.rewardflag = answer.rewardflag;
    });
}

int64_t TrainingState::getEndTime() const {
    return TrainingCacheData.chapterlist.empty() ? 0 : TrainingCacheData.chapterlist.back().endimte;
}

int64_t TrainingState::getEndTimeByChapterId(int64_t chapterid) const {
    for (const ChapterInfo& chapter : TrainingCacheData.chapterlist)
        if (chapter.chapterid == chapterid) return chapter.endimte;
    return 0;
}

std::vector<ChapterChallengeLog> TrainingState::getReport(int64_t bossindex) const {
    for (const ChapterInfo& chapter : TrainingCacheData.chapterlist)
        if (chapter.chapterid == TrainingCacheData.chapterid && chapter.bossindex == bossindex) return chapter.logs;
    return {};
}

std::string_view TrainingState::bossName() const {
    const int64_t next = TrainingCacheData.bossindex, boss = next >= 1 && next <= 3 ? next : 3;
    const int64_t id = g_tab<TAB_ExtremeTraining>(TrainingCacheData.chapterid)->u_ShowMonster[size_t(boss - 1)];
    const auto hero = g_tab<TAB_Hero>(id);
    return hero ? hero->s_Name : g_tab<TAB_Monster>(id)->s_Name;
}
