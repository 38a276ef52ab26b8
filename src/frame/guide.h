#pragma once
#include "frame/state.h"

// The guides of new players, as all screens see them: the strong one leads through the first features, the weak one
// shows the way to the main task. Screens report what the player has done; nothing happens where no step waits for it.
inline int64_t g_learn_id = 0;      // the step of the strong guide, 99999 once it is finished
inline int64_t g_main_task_id = 0;  // the step of the weak guide, 0 while none runs
bool g_IsInGuide();                 // a step of the strong guide is shown

inline void g_checkNeedGuildTask() { tell("GuideCache.g_checkNeedGuildTask"); }    // shows the strong step that is due
inline void g_cheackNeedWeekGuide() { tell("GuideCache.g_cheackNeedWeekGuide"); }  // the same for the weak guide
inline void g_closeWeekGuide() { tell("GuideCache.g_closeWeekGuide"); }

// A guided action is done. `screen` names the screen that reports it, `button` which of its actions it was.
inline void g_checkLearnTaskEnd(const std::string& screen, const char* button = "") {
    tell("GuideCache.g_checkLearnTaskEnd", Value::list({screen, button}));
}
inline void g_checkWeakGuideOver(const std::string& screen, const char* button = "") {
    tell("GuideCache.g_checkWeakGuideOver", Value::list({screen, button}));
}
