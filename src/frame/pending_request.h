#pragma once
#include <list>
#include <optional>

#include "frame/ui_base.h"

// A pending request: its answer hasn't arrived yet. Only src/frame and login/reentry.cpp use this. Screens and modules
// use submit.h.
struct PendingRequest {
    // All pending requests, oldest first: the server answers in this order. A request stays here when its screen
    // closes, so that its answer isn't taken for that of a later request.
    static std::list<PendingRequest> all;
    // Requests whose answers were lost with the connection and haven't arrived since. Their screens still wait for
    // content. The list is emptied when the player is back in the game.
    static std::list<PendingRequest> missed;

    const MessageType *request, *answer;
    std::string bytes;
    ScreenRef asker;  // the screen that has submitted it; empty for g_submit
    AnswerHandler handler;
    Submit how;
    bool onlySent = false;    // sent with `send`: it has no handler
    Cause cause;              // why it was sent; the button and the screens may be gone
    ScreenRef contentOf;      // the screen that was opening or turning to another tab when it was sent, if any
    bool toOpen = false;      // `contentOf` was opening
    bool opensAsker = false;  // `asker` was opening
    double asked;             // when it was sent
    bool lost = false;        // the connection was lost before the answer arrived
    bool passedOver = false;  // the server has answered a later request
    bool told = false;        // the log has named this message as overdue
    static constexpr double PATIENCE = 15;  // seconds until an answer is overdue

    PendingRequest(const MessageType& request, const MessageType& answer);
    // The oldest request that waits for this message id; 0: for any.
    static const PendingRequest* first(int answer = 0);
    // Removes and returns the request that this message answers.
    static std::optional<PendingRequest> answeredBy(const MessageType&);
    Cause leadsTo(const void* answer) const;  // the cause while its answer is handled
    void end(const void* answer);             // runs the handler; null: the request has failed
    void showGains(const void* answer) const;
    void bindToScreens();                    // when it is sent: sets `contentOf`, and may hide `asker`
    bool isFollowedBy(const UIBase&) const;  // a later tap has opened this screen

    static void lineLost();       // the connection is lost: all requests fail in the next frame
    static void endOverdue();     // once a frame: ends the requests that have failed
    static void markOvertaken();  // once a frame: marks requests as overtaken when a later tap has opened a page
};
