#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "frame/value.h"

class Node;

// How the red dot of a widget behaves. Types 2, 3 and 4 go with a tap, which leaves a marker on the device; whether a
// marker counts is for the question to say: most want the dot once a login, some once a day, some always.
struct RedDot {
    enum Type { Plain = 1, Tapped = 2, Daily = 3, Login = 4, Number = 5 };
    int64_t pushType = Plain;
    float dx = 0, dy = 0;  // from the top right corner
    Value args;            // for the question
    std::string clickArg;  // tells the markers of one widget name apart

    bool seenThisLogin() const, seenToday() const;  // by the marker of the last tap
    void markSeen() const;                          // leaves that marker, as a tap does

    std::string screen, widget;  // set by the screen
};

using DotQuestion = std::function<int64_t()>;  // [] { return MailCache->reddotNewMail(); }

// Asks all red dots of the open screens again, or those of one screen: once a frame, however often it is called.
struct PushManager {
    static void push(std::string_view screen = "");
    static int64_t player, entertimes;  // whose markers these are, and the logins of today

    // For the frame.
    static void evaluate();
    static void tapped(Node&);
};
