#include "app/city/task_bar.h"

#include "cache/GuideCache.h"
#include "cache/MissionCache.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "kit/activity_jump.h"
#include "kit/effect.h"
#include "kit/icon.h"
#include "kit/jump.h"
#include "kit/main_screens.h"
#include "tables/global_value.h"
#include "tables/guide.h"

static constexpr int64_t READY = 125;  // effects

TaskBar::TaskBar(Node& bar, std::function<void(int64_t)> claim, Fn makeRoom)
    : _nodes(bar), _claim(std::move(claim)), _makeRoom(std::move(makeRoom)) {
    _nodes["Button_task"].onTap([this] { tapped(); });
}

void TaskBar::drawTask(bool needCheckGuide) {
    _nodes.setVisible(false);
    if (g_player.lv < g_tab<TAB_Source>(source::MainTasks)->NeedPlayerLv) return;
    auto& tasks = MissionCache->maintask;
    std::stable_sort(tasks.begin(), tasks.end(),
                     g_sort_table_min(&mission::Mission::status, &mission::Mission::configid));
    _task = tasks.empty() ? mission::Mission() : tasks[0];
    const bool late = std::exchange(_awaitsTasks, tasks.empty() && (needCheckGuide || _awaitsTasks));
    if (tdata() && _task.status == 0) {
        drawGoal();
        followGuide(needCheckGuide || (late && !topmostPage()));
    }
    addGuideEffect();
}

void TaskBar::drawGoal() {
    const auto row = tdata();
    _nodes.setVisible(true);
    _nodes["Image_task_get"].setVisible(isComplete());
    _nodes["Image_task_go"].setVisible(!isComplete() && (row->Jump > 0 || row->Source > 0));
    _nodes["Panel_get_effect"].clear();
    if (isComplete()) loopEffect(_nodes["Panel_get_effect"], READY);
    showIcon(_nodes["Panel_task_item"], itemIcon(row->u_price[0], int64_t(row->u_price[1])));
    g_showItemTips(_nodes["Panel_task_item"], int64_t(row->u_price[0]));
    _nodes["Text_task"].setText(row->s_Des);
    _nodes["Text_task_num"].setText(
        g_getStrById(1264 /*%s/%s*/, {g_getBigNumString(_task.progress), g_getBigNumString(row->Progress)}));
    _nodes["LoadingBar_task"].setPercent(std::min(100., percentOf(_task.progress, row->Progress)));
}

// --- the way to the goal ---------------------------------------------------------------------------------------------
// No guide starts while the task's place is locked.
bool TaskBar::isPlaceOpen() const { return !tdata()->Source || g_checkFuncOpen(tdata()->Source, false); }
bool TaskBar::isSkipped() const { return GuideCache->g_main_task_configid == _task.configid; }

void TaskBar::followGuide(bool needCheckGuide) {
    constexpr int64_t OUTLIVES_ITS_TASK = 5015;
    if (g_main_task_id && g_main_task_id != OUTLIVES_ITS_TASK &&
        g_tab<TAB_GuideTask>(g_main_task_id)->TaskId != _task.configid)
        g_closeWeekGuide();

    const bool experienced = GameUserDefault::getString(Words{"actors_jump_learn", g_player.id}.text) == "true";
    _straightToSource = experienced && !isComplete();
    const bool byItself = tdata()->JumpType == 0 && tdata()->Jump > 0 && GuideCache->startsByItself(_task.configid);
    if (experienced || isComplete() || !byItself || !isPlaceOpen() || !needCheckGuide || g_IsInGuide() || isSkipped())
        return;
    // A guide whose screen the player has left doesn't go on by itself: it starts from the beginning.
    const GuideStep running = weakStep(g_main_task_id);
    if (running && (running.screen() || g_manager->find("UIWeakGuide") || g_manager->find("UIGuide")))
        _straightToSource = true;
    else
        startGuide();
}

bool TaskBar::isGuideShown() const {
    return g_manager->find("UIWeakGuide") && g_tab<TAB_GuideTask>(g_main_task_id)->TaskId == _task.configid;
}

void TaskBar::startGuide() {
    _makeRoom();
    GuideCache->startChain(tdata()->Jump);
}

void TaskBar::tapped() {
    remGuideEffect();
    if (isComplete()) {
        if (const GuideStep step = weakStep(g_main_task_id); step && step.JumpId == 0) {
            g_closeWeekGuide();
            g_closeDlgWithName("UIGuildTask");
        }
        _claim(_task.configid);
    } else if (tdata()->Jump > 0 && !_straightToSource && !isSkipped() && !isGuideShown() && isPlaceOpen()) {
        startGuide();
    } else if (tdata()->Source) {
        goToPlace(tdata()->Source);
    }
}

// --- the pointer -----------------------------------------------------------------------------------------------------
bool TaskBar::guideEffect() const { return !_nodes["Panel_guide_get"].children.empty(); }
void TaskBar::remGuideEffect() { _nodes["Panel_guide_get"].clear(); }

void TaskBar::addGuideEffect() {
    Node& place = _nodes["Panel_guide_get"];
    remGuideEffect();
    place.stopAll();
    if (_nodes.visible() && tdata()->Effect == 1 && g_player.lv >= globalValue(TASK_HINT_LEVEL) && !isComplete())
        place.after(double(globalValue(TASK_HINT_DELAY)), [this] { showPointer(); });
}

void TaskBar::showPointer() {
    if (GuideCache->isLeading()) return;
    Node& finger = loopEffect(_nodes["Panel_guide_get"], FINGER).setScale(.7f, -.7f);  // clear of the main bar
    finger.after(double(globalValue(TASK_HINT_SECONDS)), [this] { remGuideEffect(); });
    removeIdleHint();
}
