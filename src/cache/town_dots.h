#pragma once
#include <vector>

#include "frame/reddot.h"

// The red dot of a door in the town: of a building, or of the side button that opens a screen. Beside what knows the
// answer:
//     static const TownDot dot("UIMail", RedDot::Number, [] { return MailCache->reddotNewMail(); });
struct TownDot {
    const char* const door;
    const DotQuestion question;
    const int64_t type;

    TownDot(const char* door, DotQuestion question) : TownDot(door, RedDot::Plain, std::move(question)) {}
    TownDot(const char* door, int64_t type, DotQuestion);
    static const TownDot* of(std::string_view door);  // null for a door without
    static const std::vector<const TownDot*>& all();
};
