#include "frame/value.h"

#include <gtest/gtest.h>

TEST(Value, ReadsWhatIsThereAndDefaultsForTheRest) {
    int64_t called = 0;
    const auto live = std::make_shared<int>(5);
    const Value args{{"id", 7},
                     {"text", "a"},
                     {"list", Value::list({1, 2.5, true})},
                     {"call", [&] { called++; }},
                     {"choose", [&](const Value& chosen) { called += chosen.toInt(); }},
                     {"live", live}};
    EXPECT_EQ(args["id"].toInt(), 7);
    EXPECT_EQ(args["id"].toText() + args["text"].toText() + args["none"].toText(), "7a");
    EXPECT_EQ(args["list"][1].toReal() + double(args["list"][2].toInt()), 3.5);
    EXPECT_EQ(args["list"][3].toInt(9) + args["text"].toInt(9) + args["list"][-1].toInt(), 18);
    args["call"].call();
    args["choose"].call(10);
    args["id"].call();
    EXPECT_EQ(called, 11);
    EXPECT_EQ(args["live"].to<int>(), live);
    EXPECT_TRUE(args["live"].holds<int>() && !args["live"].holds<std::string>());
    EXPECT_EQ(*args["none"].to<std::string>(), "");
    EXPECT_EQ(args.with("id", 8)["id"].toInt() * 10 + args["id"].toInt(), 87);
}

TEST(Value, TravelsAsTextAndBack) {
    const std::string text = R"-({"_type":3,"data":[1,2.5,true,"星\"#C(#FF)",{"b":1,"a":-9007199254740993}]})-";
    EXPECT_EQ(tableToStr(strToTable(text)), text);
    EXPECT_EQ(tableToStr({{"call", [] {}}, {"list", Value::list({})}}), R"({"call":null,"list":[]})");
    for (const char* bad : {"", "{", "[1,]", "function() end", "{\"a\":1}x", "\"\xff\""}) EXPECT_FALSE(strToTable(bad));
    const std::string deep(100000, '[');
    EXPECT_FALSE(strToTable(deep));
    EXPECT_TRUE(strToTable(deep + std::string(100000, ']')));
    EXPECT_EQ(strToTable("1e300").toInt(5), 5);
    EXPECT_GT(strToTable("18446744073709551615").toReal(), 1e19);
}

TEST(Value, ReadsLongDeepAndRepeatingTexts) {
    std::string many = "[";
    for (int i = 0; i < 100000; i++) many += "{},";
    EXPECT_EQ(strToTable(many + "1]").size(), 100001u);
    const Value deep = strToTable("{\"a\":" + std::string(50000, '[') + std::string(50000, ']') + ",\"b\":2}");
    EXPECT_EQ(deep["b"].toInt(), 2);
    EXPECT_EQ(tableToStr(strToTable(R"({"z":1,"a":2,"z":3})")), R"({"z":3,"a":2})");
    EXPECT_FALSE(strToTable("[1,2"));
}
