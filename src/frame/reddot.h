#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "frame/value.h"

class Node;

// How the red dot of a widget behaves. A tap hides a dot of type Tapped, Daily or Login, and stores a marker on the
// device. These three types behave alike. The function that decides about the dot may read the marker, to show the dot
// only once a login or once a day.
struct RedDot {
    enum Type { Plain = 1, Tapped = 2, Daily = 3, Login = 4, Number = 5 };
    int64_t pushType = Plain;
    float dx = 0, dy = 0;  // from the top right corner
    Value args;            // for the function that decides about the dot
    std::string clickArg;  // distinguishes the markers of widgets with the same name

    bool seenThisLogin() const, seenToday() const;  // according to the marker
    void markSeen() const;                          // stores the marker, as a tap does

    std::string screen, widget;  // for the marker; addReddot sets them
};

using DotQuestion = std::function<int64_t()>;  // [] { return MailCache->reddotNewMail(); }

// Call `push` to have the red dots of all open screens, or of one screen, evaluated again. The frame does this once,
// however often `push` was called.
struct PushManager {
    static void push(std::string_view screen = "");
    static int64_t player, entertimes;  // for the markers: the player's id and how often he has logged in today

    // For src/frame.
    static void evaluate();
    static void tapped(Node&);
};
