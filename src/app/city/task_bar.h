#pragma once
#include <functional>

#include "platform/words.h"
#include "proto/mission.h"
#include "tables/task.h"

class Node;

// The city's bar for the main task: it shows the goal, claims the reward, or leads the way, at first by the weak guide.
class TaskBar {
public:
    // `claim` asks for the reward of a task; `makeRoom` runs before a guide starts.
    TaskBar(Node& bar, std::function<void(int64_t configid)> claim, Fn makeRoom);

    void drawTask(bool needCheckGuide = false);  // true: the task's guide may start by itself
    bool shows(int64_t configid) const { return _task.configid == configid; }
    bool guideEffect() const;  // the pointer is shown
    void remGuideEffect();

private:
    Node& _nodes;
    const std::function<void(int64_t)> _claim;
    const Fn _makeRoom;
    mission::Mission _task;
    bool _straightToSource = false;  // a tap leads straight to the place, without the guide
    bool _awaitsTasks = false;       // the tasks aren't known yet; the guide may start by itself once they are

    RowOf<TAB_MainTask> tdata() const { return g_tab<TAB_MainTask>(_task.configid); }
    bool isComplete() const { return _task.progress >= tdata()->Progress; }
    bool isSkipped() const;
    void drawGoal();
    void followGuide(bool needCheckGuide);
    bool isGuideShown() const;  // the guide of this task
    bool isPlaceOpen() const;
    void startGuide();
    void tapped();
    void addGuideEffect();
    void showPointer();
};
