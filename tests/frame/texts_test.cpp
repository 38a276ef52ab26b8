#include "client.h"

TEST(Texts, SlotsTakeValuesAndCannotFail) {
    const struct {
        const char* text;
        std::string filled;
    } cases[] = {{"%s/%s", "7/9"},      {"%s%s%s", "79"},   {"100%", "100%"},
                 {"%d %x %", "7 %x %"}, {"5%% %s", "5% 7"}, {"", ""}};
    for (auto& row : cases) EXPECT_EQ(fillSlots(row.text, {7, "9"}), row.filled) << row.text;
}

TEST(Texts, LargeNumbersAreShortAndNeverMoreThanTheyAre) {
    const struct {
        int64_t number;
        const char* text;
    } cases[] = {{0, "0"},         {999, "999"},         {1005, "1,005"},        {9999, "9,999"},      {10000, "1万"},
                 {32999, "3.2万"}, {1286999, "128.6万"}, {99999999, "9999.9万"}, {112000000, "1.1亿"}, {-5, "-5"},
                 {-20000, "-2万"}};
    for (auto& row : cases) EXPECT_EQ(g_getBigNumString(row.number), row.text);
}

TEST(Texts, TimesAndDates) {
    Client client;
    EXPECT_EQ(g_getLeaveTimeH(26 * 3600 + 3 * 60 + 9) + " " + g_getLeaveTimeH(-5), "1天02:03:09 00:00:00");
    EXPECT_EQ(g_getTimeLoadString(g_server_time + 86399), std::pair(std::string("23:59:59"), int64_t(86399)));
    EXPECT_EQ(g_getTimeLoadString(g_server_time - 1), std::pair(std::string("00:00:00"), int64_t(0)));
    const Date today = g_FormatUnixTime2Date(deviceTime());
    const int64_t midnight = g_getAppointTimestamp(0, 0, 24), evening = g_getAppointTimestamp(5, 30, 19);
    EXPECT_EQ(daysBetween(deviceTime(), midnight), 1);
    const Date then = g_FormatUnixTime2Date(evening);
    EXPECT_EQ(then.hour * 10000 + then.minute * 100 + then.second, 193005);
    EXPECT_EQ(then.dayOfYear, today.dayOfYear);
    const Date monday = g_FormatUnixTime2Date(g_getAppointTimestamp(0, 0, 12, 29, 2, 2016));
    EXPECT_EQ(monday.weekday * 1000 + monday.dayOfYear, 1060);
}

TEST(Texts, TheServersClockGoesOnWithTheFrame) {
    Client client;
    const int64_t before = deviceTime();
    setServerTime(before + 50);
    client.advance(10);
    EXPECT_EQ(g_server_time, before + 60);
    EXPECT_EQ(g_server_time - deviceTime(), g_sub_time);
}

TEST(Texts, ServerTextsComeInTheLanguageOfThePlayer) {
    const std::string both = R"({"cn":"星光","en":"Starlight"})";
    EXPECT_EQ(g_str_i188n(both), "星光");
    g_language = "en";
    EXPECT_EQ(g_str_i188n(both), "Starlight");
    g_language = "th";
    EXPECT_EQ(g_str_i188n(both), "星光");
    g_language = "zh";
    for (const char* plain : {"", "星光", "{", "{}", "{\"a\":1}"}) EXPECT_EQ(g_str_i188n(plain), plain);
}

TEST(Texts, RecordsAreSortedByTheFirstFieldThatDiffers) {
    struct Hero {
        int star, lv;
    };

    std::vector<Hero> heroes{{1, 5}, {2, 1}, {1, 9}};
    std::vector<const Hero*> rows{&heroes[0], &heroes[1], &heroes[2]};
    std::sort(rows.begin(), rows.end(), g_sort_table_max(&Hero::star, &Hero::lv));
    EXPECT_EQ(rows, (std::vector<const Hero*>{&heroes[1], &heroes[2], &heroes[0]}));
    std::sort(heroes.begin(), heroes.end(), g_sort_table_min(&Hero::lv));
    EXPECT_EQ(heroes[0].lv * 100 + heroes[1].lv * 10 + heroes[2].lv, 159);
    EXPECT_FALSE(g_sort_table_min(&Hero::lv)(heroes[0], heroes[0]));
    EXPECT_TRUE(g_isFinishByIndex(5, 3) && !g_isFinishByIndex(5, 2) && !g_isFinishByIndex(-1, 64));
}
