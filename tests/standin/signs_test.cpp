// What the signs of the game tell.
#include <filesystem>
#include <regex>

#include "client.h"
#include "platform/device/files.h"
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

TEST(Signs, AWordHasOneSignOnAllScreens) {
    const std::map<std::string, std::string> signs = {
        {"商店", "building-shop"}, {"奖励", "item-chest3"}, {"礼包", "item-gift"},     {"记录", "item-scroll"},
        {"战报", "item-scroll"},   {"日志", "item-scroll"}, {"攻略", "item-book"},     {"图鉴", "item-book"},
        {"排行", "sign-rank"},     {"成就", "item-cup"},    {"变强", "sign-stronger"}, {"祈愿", "item-wish-star"}};
    const std::regex captioned("picture=\"look/([a-z0-9-]+)\"[^\n]*text=\"([^\"]+)\"");
    int checked = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator("res/ccs")) {
        const std::string text = readFile(file.path().string());
        for (std::sregex_iterator at(text.begin(), text.end(), captioned), end; at != end; ++at) {
            const auto sign = signs.find((*at)[2]);
            if (sign == signs.end()) continue;
            EXPECT_EQ((*at)[1], sign->second) << sign->first << " in " << file.path();
            checked++;
        }
    }
    EXPECT_GT(checked, 30);
}
