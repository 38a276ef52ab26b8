#pragma once
#include <cstdint>
#include <string_view>

// What the medal of an activity shows, by the `Buttonid` of its row.
struct ActivitySign {
    std::string_view group, badge;  // the latter small at its lower right corner
};

ActivitySign activitySign(int64_t button);  // without a group for a number that only an operator's table has
