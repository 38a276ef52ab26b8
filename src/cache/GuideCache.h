#pragma once
#include <optional>

#include "cache/guide_step.h"
#include "frame/state.h"

// Runs the two guides (frame/guide.h): decides which step is next and opens the screen that shows it. UIGuildTask shows
// the steps of the strong guide, UIWeakGuide those of the weak one, UIGuide their speeches. The weak guide waits until
// the strong one has nothing to show.
struct GuideState : Listener {
    std::optional<int64_t> g_main_task_configid;  // the main task whose guide the player has skipped
    int64_t G_MARK_GUIDE = 0;                     // a bit for each row of TAB_RookieGuidLv that the player has reached

    GuideState();

    void g_checkNeedGuildTask();
    void g_cheackNeedWeekGuide();
    void g_closeWeekGuide();
    void g_checkLearnTaskEnd(const Value& report);  // {screen, button}
    void g_checkWeakGuideOver(const Value& report);
    void screenOpened(const std::string& name);  // called by the screen manager, also if the screen was open already
    void screenClosed(const std::string& name);

    void pass(const GuideStep&, double nextIn = 0);  // the player has done it
    void passUnseen(const GuideStep&);               // skips a step whose screen is gone or already reached
    void leadThereAgain(const GuideStep&);           // goes back a step, because a battle runs on the screen
    void startChain(int64_t firstStep);
    // After a defeat in the campaign: continues the weak guide, or shows a new player how to become stronger.
    void adviseAfterDefeat();
    void skipGroup();  // of the strong guide
    void skipChain();  // of the weak one
    bool startsByItself(int64_t task) const;
    bool isOvertaken(const GuideStep&) const;  // a weak step whose task is done already
    bool isLeading() const;                    // a guide is on screen: show no other pointing finger
    std::pair<int64_t, int64_t> g_getGuideNextId()
        const;  // the next strong step and the weak step, for requests that carry them

    void findGuideFunc(int64_t level, int64_t stage);  // call when the player's progress arrives
    void exitGuideDlg();                               // closes the overlay for a popup; the step stays

private:
    bool _staging = false;      // a step's command opens or closes a screen: this completes no step
    bool _between = false;      // the last step is done, and the next one isn't shown yet
    bool _weakWaiting = false;  // the weak guide waits for the strong one
    bool _hasLed = false;       // the strong guide has shown a step in this login
    bool _heldBack = false;     // a step waits until a popup of rewards is closed

    void showSoon(double seconds);
    void showStrong();
    void show(const GuideStep&);
    void run(const List& command);
    void resumeStrong();
    void moveOn(const GuideStep&);
    template <class Ends>
    void passIf(Ends, bool strong, bool weak);
};

extern Module<GuideState> GuideCache;
