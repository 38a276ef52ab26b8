#pragma once
#include <optional>

#include "cache/guide_step.h"
#include "frame/state.h"

// Moves the two guides on (frame/guide.h) and opens what shows their steps: the overlays UIGuildTask and UIWeakGuide,
// and the speech panel UIGuide. The weak guide waits for the strong one.
struct GuideState : Listener {
    std::optional<int64_t> g_main_task_configid;  // the main task whose guide the player has skipped
    int64_t G_MARK_GUIDE = 0;                     // a bit for each chapter of TAB_RookieGuidLv that he has reached

    GuideState();

    void g_checkNeedGuildTask();
    void g_cheackNeedWeekGuide();
    void g_closeWeekGuide();
    void g_checkLearnTaskEnd(const Value& report);  // {screen, button}
    void g_checkWeakGuideOver(const Value& report);
    void screenOpened(const std::string& name);  // by the screen manager; also for one that was open already
    void screenClosed(const std::string& name);

    void pass(const GuideStep&, double nextIn = 0);  // the player has done it
    void passUnseen(const GuideStep&);               // its screen has gone; the overlay goes with it
    void leadThereAgain(const GuideStep&);           // once the battle is over that runs on its screen
    void startChain(int64_t firstStep);
    void adviseAfterDefeat();  // in the campaign: a guide goes on, else a newcomer is led to what makes him stronger
    void skipGroup();          // of the strong guide
    void skipChain();          // of the weak one
    bool startsByItself(int64_t task) const;
    bool isOvertaken(const GuideStep&) const;  // of the weak guide: what it leads to is reached
    bool isLeading() const;                    // an overlay or a speech of theirs is open: no other finger points then
    std::pair<int64_t, int64_t> g_getGuideNextId()
        const;  // the strong and the weak step: what a request made in a guided step carries

    void findGuideFunc(int64_t level, int64_t stage);  // whenever the player's progress arrives
    void exitGuideDlg();                               // a popup takes the overlay's place; the step stays

private:
    bool _staging = false;      // screens open and close by a step's command, not by the player's hand
    bool _between = false;      // a step is passed, and the next one is about to be shown
    bool _weakWaiting = false;  // for the strong guide
    bool _hasLed = false;       // the strong guide, in this login
    bool _heldBack = false;     // a step, by a popup of rewards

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
