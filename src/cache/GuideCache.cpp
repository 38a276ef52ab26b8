#include "cache/GuideCache.h"

#include "cache/FightCache.h"
#include "cache/HeroCache.h"
#include "cache/MissionCache.h"
#include "cache/hero_growth.h"
#include "cache/player.h"
#include "frame/frame.h"
#include "frame/game_user_default.h"
#include "frame/screen_command.h"
#include "proto/activity.h"
#include "tables/global_value.h"
#include "tables/guide.h"
#include "tables/source.h"

Module<GuideState> GuideCache;

static bool isOpen(std::string_view screen) { return g_manager->find(screen); }
static bool showsRewards() { return isOpen("UIReward") || isOpen("UIRewardNew") || isOpen("UIObtain"); }
static const char* overlayOf(const GuideStep& step) { return step.weak ? "UIWeakGuide" : "UIGuildTask"; }
static void reportStep() { send(player::MSG_PLAYER_GUIDID_REQ{.guidid = g_learn_id, .guidid2 = g_main_task_id}); }
static std::string guidedTasksKey() { return Words{g_player.id, "maintaskId"}.text; }

GuideState::GuideState() {
    g_learn_id = g_main_task_id = 0;
    on([this](const activity::MSG_ACTIVITY_ONREWARD_RESP&) {
        passIf([](const GuideStep& step) { return step.Type == GuideStep::Claim; }, true, true);
    });
    // After a reconnection: the report of the last step, or the request that the player made in it, may be lost.
    on([this](const player::MSG_PLAYER_ENTER_SECEN_RESP&) {
        if (!_hasLed) return;
        g_manager->after(1, [] {
            if (!GuideCache->_hasLed) return;  // the player has logged out
            reportStep();
            GuideCache->g_checkNeedGuildTask();
        });
    });
}

bool GuideState::isLeading() const { return isOpen("UIGuildTask") || isOpen("UIWeakGuide") || isOpen("UIGuide"); }

// --- showing a step --------------------------------------------------------------------------------------------------
void GuideState::g_checkNeedGuildTask() {
    resumeStrong();
    showStrong();
}

static bool awaitsBattle(const GuideStep& step) { return !step.screen() && FightCache->find(step.Fight); }

static bool canBeShown(const GuideStep& step) {
    if (step.Operate == GuideStep::Dialogue || step.screen()) return true;
    return step.u_InitialScript.size() > 0 && step.Type != GuideStep::Closes;
}

void GuideState::showStrong() {
    const GuideStep step = strongStep(g_learn_id);
    if (step && fitsLevel(step.id) && canBeShown(step)) return show(step);
    g_closeDlgWithName("UIGuildTask");
    if (_weakWaiting) g_cheackNeedWeekGuide();
}

void GuideState::g_cheackNeedWeekGuide() {
    _weakWaiting = _between || g_IsInGuide() || isOpen("UIGuide");
    if (_weakWaiting || isOpen("UIWeakGuide")) return;
    const GuideStep step = weakStep(g_main_task_id);
    if (!step) return;
    if (isOvertaken(step) || (step.Type == GuideStep::Closes && !step.screen())) return pass(step);
    show(step);
}

// Once a task is done, the weak guide skips its remaining steps, except those that lead to the reward.
bool GuideState::isOvertaken(const GuideStep& step) const {
    if (!step.weak || !step || !MissionCache->isMainTaskDone(g_tab<TAB_GuideTask>(step.id)->TaskId)) return false;
    if (step.Type == GuideStep::Closes && step.screen()) return false;
    const bool leadsHome = weakStep(step.JumpId).claimsTask() && !isOpen("UICity");
    return !step.claimsTask() && !leadsHome;
}

void GuideState::show(const GuideStep& step) {
    if (showsRewards() && step.screenName() != "UIReward" && step.screenName() != "UIObtain") {
        _heldBack = true;
        _weakWaiting |= step.weak;
        return g_closeDlgWithName(overlayOf(step));
    }
    _hasLed |= !step.weak;
    run(step.u_InitialScript);
    const bool isThere = step.Type == GuideStep::Opens && step.u_InitialScript.size() > 1 &&
                         step.u_InitialScript[1].text() == step.awaitedScreen();
    if (isThere) return passUnseen(step);
    if (step.Operate == GuideStep::Dialogue) {
        g_closeDlgWithName(overlayOf(step));
        if (!isOpen("UIGuide"))
            g_openDlgWithName("UIGuide", DlgManager::_study, step.weak ? Value{{"view", true}} : Value());
    } else if (UIBase* overlay = g_manager->find(overlayOf(step))) {
        overlay->drawUI();
    } else {
        g_openDlgWithName(overlayOf(step), DlgManager::_study);
    }
}

void GuideState::showSoon(double seconds) {
    _between = true;
    g_manager->after(seconds, [] {
        if (std::exchange(GuideCache->_between, false)) GuideCache->showStrong();
    });
}

// Opens a main screen through its button in the main bar, so that the bar highlights it.
static void pressMainBar(const std::string& screen) {
    constexpr int64_t OF_MAIN_BAR = 3;
    for (const TAB_OpenShow& row : g_tabSrc<TAB_OpenShow>())
        if (row.Type == OF_MAIN_BAR && row.s_UiName == screen) tell("UIMainHome.touchBtnFunc", row.s_BtnName);
}

void GuideState::run(const List& text) {
    if (!text.size()) return;
    const auto command = readCommand(text[0].text(), text[1].text());
    if (!command) return report({"a guide step has no such command: ", text[0].text()});
    _staging = true;
    if (!command->close && !isOpen(command->screen)) pressMainBar(command->screen);
    if (command->close || !isOpen(command->screen)) runCommand(*command);
    _staging = false;
    if (command->screen == "UICity" && command->method == "guideBgMove")
        tell("UICity.guideBgMove", Value::list({command->numbers.begin(), command->numbers.end()}));
}

// After a restart or a lost connection the current step may be impossible to show: its screen is closed, its battle was
// never fought, or the victory wasn't reported. Then the guide continues with the nearest possible step of the same
// group, or with the next group.
void GuideState::resumeStrong() {
    const GuideStep now = strongStep(g_learn_id);
    const auto isDue = [](const GuideStep& step) { return fitsLevel(step.id) && canBeShown(step); };
    if (!now || isDue(now) || awaitsBattle(now)) return;
    const auto groupOf = [](int64_t id) -> int64_t { return g_tab<TAB_Guide>(id)->Stage; };
    int64_t found = 0;
    for (const TAB_Guide& row : g_tabSrc<TAB_Guide>()) {
        if (!isDue(strongStep(row.id))) continue;
        const bool earlier = row.id < now.id && row.Stage == groupOf(now.id);
        const bool later = row.id > now.id && groupOf(row.id - 1) == groupOf(now.id);
        if (earlier || (later && !found)) found = row.id;
    }
    if (!found) return;
    g_learn_id = found;
    reportStep();
}

// --- passing a step --------------------------------------------------------------------------------------------------
static void keepFromStartingByItself(int64_t task) {
    if (!GuideCache->startsByItself(task)) return;
    const Value guided = GameUserDefault::getLocalData(guidedTasksKey());
    GameUserDefault::saveLocalData(guidedTasksKey(), Value::list(guided.items()).with(task));
}

void GuideState::moveOn(const GuideStep& step) {
    if (!step.weak) {
        g_learn_id = step.JumpId;
        return reportStep();
    }
    g_main_task_id = step.JumpId;
    _weakWaiting = true;
    if (!step.JumpId) keepFromStartingByItself(g_tab<TAB_GuideTask>(step.id)->TaskId);
}

void GuideState::pass(const GuideStep& step, double nextIn) {
    moveOn(step);
    showSoon(nextIn);
    if (UIBase* overlay = g_manager->find(overlayOf(step))) {
        if (step.weak)
            overlay->close();
        else
            overlay->drawUI();
    }
    run(step.u_Other);
}

void GuideState::passUnseen(const GuideStep& step) {
    moveOn(step);
    showSoon(1);
    g_closeDlgWithName(overlayOf(step));
}

void GuideState::leadThereAgain(const GuideStep& step) {
    for (const TAB_GuideTask& before : g_tabSrc<TAB_GuideTask>())
        if (before.JumpId == step.id) g_main_task_id = before.id;
    g_closeDlgWithName("UIWeakGuide");
}

// Passes the current step if `ends` says so. A weak step only counts while its overlay is shown.
template <class Ends>
void GuideState::passIf(Ends ends, bool strong, bool weak) {
    if (_staging || _between) return;
    if (const GuideStep step = strongStep(g_learn_id); strong && step && fitsLevel(step.id) && ends(step))
        return pass(step);
    if (const GuideStep step = weakStep(g_main_task_id); weak && step && isOpen("UIWeakGuide") && ends(step))
        pass(step);
}

static auto endedBy(const Value& report) {
    return [screen = report[0].toText(), button = report[1].toText()](const GuideStep& step) {
        if (step.Operate == GuideStep::Dialogue || !(button.empty() || button == step.widgetName())) return false;
        // A button may have to be tapped more than once before its screen opens.
        if (step.weak && step.Type == GuideStep::Opens && !step.awaitedScreen().empty()) return false;
        return screen == step.screenName() || (step.Type != GuideStep::Opens && screen == step.awaitedScreen());
    };
}

void GuideState::g_checkLearnTaskEnd(const Value& report) { passIf(endedBy(report), true, false); }
void GuideState::g_checkWeakGuideOver(const Value& report) { passIf(endedBy(report), false, true); }

static auto awaiting(GuideStep::Ending ending, const std::string& name) {
    return [ending, name](const GuideStep& step) { return step.Type == ending && step.awaitedScreen() == name; };
}

void GuideState::screenOpened(const std::string& name) {
    // In the store's review mode a list of rewards replaces the fund. The guide has no steps for it.
    if (name == "UIChapterRewardBox" && weakStep(g_main_task_id).awaitedScreen() == "UIActivityFund")
        return g_closeWeekGuide();
    passIf(awaiting(GuideStep::Opens, name), true, true);
}

void GuideState::screenClosed(const std::string& name) {
    passIf(awaiting(GuideStep::Closes, name), true, true);
    if (_heldBack && !showsRewards()) {
        _heldBack = false;
        showSoon(0);
    }
    const GuideStep step = weakStep(g_main_task_id);
    if (!step || step.screenName() != name || g_tab<TAB_GuideTask>(step.id)->TaskId) return;
    g_manager->after(0, [id = step.id] {  // if the step is still the same, the player has left and wants no advice
        if (g_main_task_id == id) GuideCache->g_closeWeekGuide();
    });
}

// --- the player's choices --------------------------------------------------------------------------------------------
void GuideState::startChain(int64_t firstStep) {
    g_main_task_configid.reset();
    g_closeDlgWithName("UIWeakGuide");
    g_main_task_id = firstStep;
    g_cheackNeedWeekGuide();
}

// The first step of the guide to the quickest improvement: equipment in the bag, then a level or a break-through, then
// the idle box, else the pages on growth.
static int64_t wayToGrow() {
    constexpr int64_t EQUIP = 5240, RISE = 5200, BREAK_THROUGH = 5220, IDLE_BOX = 5230, ADVICE = 5210, WORTHWHILE = 600;
    if (HeroCache->nextToGrow(&HeroState::reddotHeroOneKeyEquip)) return EQUIP;
    if (const HeroPtr next = HeroCache->nextToGrow(&HeroState::reddotHeroUpper))
        return next->lv < levelCaps(*next).broken ? RISE : BREAK_THROUGH;
    return g_server_time - g_player.boxaward_time > WORTHWHILE ? IDLE_BOX : ADVICE;
}

void GuideState::adviseAfterDefeat() {
    if (g_main_task_id) return g_cheackNeedWeekGuide();
    if (g_main_task_configid || g_player.lv > globalValue(CHALLENGE_HINT_LAST_LEVEL)) return;
    if (const int64_t first = wayToGrow(); weakStep(first)) startChain(first);
}

bool GuideState::startsByItself(int64_t task) const {
    const Value guided = GameUserDefault::getLocalData(guidedTasksKey());
    return std::none_of(guided.items().begin(), guided.items().end(),
                        [task](const Value& one) { return one.toInt() == task; });
}

void GuideState::g_closeWeekGuide() {
    g_main_task_id = 0;
    g_closeDlgWithName("UIWeakGuide");
}

void GuideState::skipChain() {
    keepFromStartingByItself(g_tab<TAB_GuideTask>(g_main_task_id)->TaskId);
    g_closeWeekGuide();
    if (!MissionCache->maintask.empty()) g_main_task_configid = MissionCache->maintask[0].configid;
}

void GuideState::skipGroup() {
    g_closeDlgWithName("UIGuildTask");
    const auto now = g_tab<TAB_Guide>(g_learn_id);
    if (!now) return;
    // GUIDE_FINISHED in place of a level means that no level starts this group.
    const auto later = g_tabSrc<TAB_Guide>(
        [&](const TAB_Guide& row) { return row.Stage > now->Stage && row.u_Factor[0] != GUIDE_FINISHED; });
    g_learn_id = later.empty() ? GUIDE_FINISHED : later[0]->id;
    reportStep();
    const auto rewarded =
        g_tabSrc<TAB_Guide>([](const TAB_Guide& row) { return row.id <= g_learn_id && row.u_Reward[0].size() > 0; });
    if (!rewarded.empty()) send(player::MSG_PLAYER_GETGUIDIDREWARD_REQ{.guidid = rewarded[0]->id});
}

std::pair<int64_t, int64_t> GuideState::g_getGuideNextId() const {
    return {strongStep(g_learn_id).JumpId, g_main_task_id};
}

// --- the older scheme ------------------------------------------------------------------------------------------------
void GuideState::findGuideFunc(int64_t level, int64_t stage) {
    constexpr int64_t BY_LEVEL = 1, BY_STAGE = 2;
    uint64_t reached = 0, bit = 1;
    for (const TAB_RookieGuidLv& chapter : g_tabSrc<TAB_RookieGuidLv>()) {
        const int64_t kind = chapter.u_Trigger[0], needed = chapter.u_Trigger[1];
        if ((kind == BY_LEVEL && level >= needed) || (kind == BY_STAGE && stage >= needed)) reached |= bit;
        bit <<= 1;
    }
    G_MARK_GUIDE = int64_t(reached);
}

void GuideState::exitGuideDlg() { g_closeDlgWithName("UIGuildTask"); }

ANSWER(GuideCache, g_checkNeedGuildTask)
ANSWER(GuideCache, g_cheackNeedWeekGuide)
ANSWER(GuideCache, g_closeWeekGuide)
ANSWER(GuideCache, g_checkLearnTaskEnd)
ANSWER(GuideCache, g_checkWeakGuideOver)
ANSWER(GuideCache, screenOpened)
ANSWER(GuideCache, screenClosed)
