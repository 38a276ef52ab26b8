#pragma once
#include <vector>

#include "frame/reddot.h"

// The red dot of a door in the town. A door is a building, or a side button that opens a screen. Define the dot in the
// source file of the module that knows whether to show it:
//     static const TownDot dot("UIMail", RedDot::Number, [] { return MailCache->reddotNewMail(); });
struct TownDot {
    const char* const door;
    const DotQuestion question;
    const int64_t type;

    TownDot(const char* door, DotQuestion question) : TownDot(door, RedDot::Plain, std::move(question)) {}
    TownDot(const char* door, int64_t type, DotQuestion);
    static const TownDot* of(std::string_view door);  // null if the door has no dot
    static const std::vector<const TownDot*>& all();
};
