// What the signs of the game tell.
#include "client.h"
#include "standin/activity_signs.h"
#include "tables/activity.h"

TEST(Signs, EveryActivityHasItsOwn) {
    Client client;
    std::map<std::pair<std::string_view, std::string_view>, int64_t> numbers;
    std::map<int64_t, std::string_view> pages;
    for (const TAB_ActivityDescribe& row : g_tabSrc<TAB_ActivityDescribe>()) {
        const ActivitySign sign = activitySign(row.Buttonid);
        EXPECT_FALSE(sign.group.empty()) << row.s_Name;
        EXPECT_EQ(numbers.emplace(std::pair(sign.group, sign.badge), row.Buttonid).first->second, row.Buttonid)
            << row.s_Name << " looks like another";
        EXPECT_EQ(pages.emplace(row.Buttonid, row.s_activity).first->second, row.s_activity) << row.s_Name;
    }
}
