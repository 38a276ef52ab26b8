#include "kit/activity_jump.h"

#include "cache/ActivityCache.h"
#include "cache/TrainingCache.h"
#include "cache/fight.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "kit/jump.h"
#include "kit/popups.h"
#include "tables/fight.h"

void g_checkActivityOpenJump(int64_t ruletype) {
    const auto way = g_tab<TAB_ActivityJump>(ruletype);
    if (way->Jumpid) return void(goToPlace(way->Jumpid));
    const ActivityPtr other = way->JumpActType ? ActivityCache->getGmdataByAnyActid(way->JumpActType) : nullptr;
    if (!other || !ActivityCache->isLive(*other) || !ActivityCache->getActivityOpen(other->activityid, other->picture))
        return g_showTipsById(1406 /*尚未达成*/);  // this goal advances with time alone
    const auto category = ActivityCache->getActivityDesp(other->outside, 1);
    const auto view = category ? category : ActivityCache->getActivityDesp(other->activityid, other->picture);
    g_closeActivityView();
    g_openDlgWithName(view->s_activity, DlgManager::_ui,
                      {{"guide", true}, {"activityid", other->activityid}, {"picture", other->picture}}, ABOVE_ALL);
}

bool g_checkFuncOpen(int64_t sourceId, bool tell) {
    const int64_t level = g_tab<TAB_Source>(sourceId)->NeedPlayerLv;
    if (g_player.lv < level && tell) g_showTipsById(7 /*%s级开启*/, {level});
    return g_player.lv >= level;
}

bool resumeActivityBattle(int64_t activityid, const Value& aviewbase) {
    const int64_t type = activityid == activities::AwakeningTrial  ? FIGHT_TYPE_8000
                         : activityid == activities::ServerTrial   ? FIGHT_TYPE_10000
                         : activityid == activities::ArtifactBoard ? FIGHT_TYPE_10001
                                                                   : 0;
    const Value args{{"aviewbase", aviewbase}};
    return type && resumeBattle(type, AWAKENING_LINEUP,
                                type == FIGHT_TYPE_8000 ? args.with("rightname", TrainingCache->bossName()) : args);
}
