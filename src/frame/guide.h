#pragma once
#include "frame/state.h"

// The two guides for new players. The strong guide leads through the first features, the weak guide shows the way to
// the main task. Screens report here what the player has done. A report does nothing if no step waits for it.
inline int64_t g_learn_id = 0;      // the step of the strong guide, 99999 once it is finished
inline int64_t g_main_task_id = 0;  // the step of the weak guide, 0 while none runs
bool g_IsInGuide();                 // a step of the strong guide is shown

inline void g_checkNeedGuildTask() { tell("GuideCache.g_checkNeedGuildTask"); }    // shows the strong step that is due
inline void g_cheackNeedWeekGuide() { tell("GuideCache.g_cheackNeedWeekGuide"); }  // the same for the weak guide
inline void g_closeWeekGuide() { tell("GuideCache.g_closeWeekGuide"); }

// Report to the strong or to the weak guide that the player has done something on `screen`. If a screen reports several
// actions, `button` names the action.
inline void g_checkLearnTaskEnd(const std::string& screen, const char* button = "") {
    tell("GuideCache.g_checkLearnTaskEnd", Value::list({screen, button}));
}

inline void g_checkWeakGuideOver(const std::string& screen, const char* button = "") {
    tell("GuideCache.g_checkWeakGuideOver", Value::list({screen, button}));
}
