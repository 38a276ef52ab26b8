#pragma once
#include <list>
#include <optional>
#include <set>

#include "frame/ui_base.h"

// A request whose answer is awaited. For the frame; screens and modules use submit.h.
struct Awaited {
    // Oldest first, as the server answers. That of a closed screen stays here to take its own answer.
    static std::list<Awaited> all;

    const MessageType *request, *answer;
    std::string bytes;
    ScreenRef asker;  // none for g_submit
    AnswerHandler handler;
    Submit how;
    bool onlySent = false;    // by `send`: nobody acts on its answer, which is nobody else's
    Cause cause;              // whose button and screens may be gone
    ScreenRef contentOf;      // the screen that opened or turned to another tab when it was sent, if any
    bool toOpen = false;      // it opened
    bool opensAsker = false;  // that was the asker
    double asked;             // when
    bool lost = false;        // with the line
    bool passedOver = false;  // the server has answered something later
    bool told = false;        // that it is overdue
    static constexpr double PATIENCE = 15;

    Awaited(const MessageType& request, const MessageType& answer);
    static const Awaited* first(int answer = 0);  // the oldest one that may still be answered; 0: by whatever
    static std::optional<Awaited> answeredBy(const MessageType&);  // that one, no longer among `all`
    Cause leadsTo(const void* answer) const;                       // the cause of what its answer leads to
    void end(const void* answer);                                  // null: none will come
    void showGains(const void* answer) const;
    void bindToScreens();                    // whose content it is; the asker may hide until it is there
    bool isFollowedBy(const UIBase&) const;  // which is open now, by a later tap

    static void lineLost();              // all fail in the next frame, and stay here until the player is back:
    static std::set<int> lostAnswers();  // ids of those that have not come since
    static bool hasLostDeeds();          // some were to tell what had become of a tap
    static void endOverdue();            // once a frame
    static void notePages();             // once a frame: the player is on another one by now
};
