#include "platform/text/text.h"

#include <gtest/gtest.h>

static std::string broken(std::string_view text, float width) {
    std::string all;
    for (const Line& line : breakLines(text, {.size = 20}, width)) {
        EXPECT_NEAR(line.width, textWidth(text.substr(line.begin, line.end - line.begin), {.size = 20}), .01);
        all.append(text.substr(line.begin, line.end - line.begin)).append("|");
    }
    return all;
}

TEST(Text, BreaksLines) {
    EXPECT_EQ(textWidth("生命", {.size = 20}), 40);

    const struct {
        const char* text;
        float width;
        const char* lines;
    } cases[] = {
        {"", 100, "|"},
        {"圣光骑士", 100, "圣光骑士|"},
        {"圣光骑士团", 60, "圣光骑|士团|"},
        {"圣光骑，士团", 60, "圣光|骑，士|团|"},      // no line begins with a closing mark
        {"圣光（骑士）团", 60, "圣光|（骑|士）团|"},  // or ends with an opening one
        {"圣光……骑士", 60, "圣|光……|骑士|"},
        {"Guild of Stars", 90, "Guild of|Stars|"},  // words stay whole
        {"获得Stars称号", 60, "获得|Stars|称号|"},
        {"共1234/5678点", 120, "共1234/5678|点|"},
        {"Incomprehensible", 60, "Incom|prehe|nsible|"},  // unless they are longer than a line
        {"第一行\n\n第二行 \n", 200, "第一行||第二行||"},
        {"圣光骑士    团", 80, "圣光骑士|团|"},  // spaces end with the line
        {"圣光", 5, "圣|光|"},
        {"圣光骑士团的灯", 120, "圣光骑士|团的灯|"},              // one or two letters don't stand alone
        {"圣光骑士，团的灯笼", 160, "圣光骑士，|团的灯笼|"},      // two lines part at a comma
        {"圣，骑士团的灯笼亮了", 160, "圣，骑士团的灯|笼亮了|"},  // unless one would be much shorter
    };

    for (const auto& [text, width, lines] : cases) EXPECT_EQ(broken(text, width), lines) << text;
}

TEST(Text, ReadsBrokenBytes) {
    const struct {
        std::string text;
        std::u32string letters;
    } cases[] = {
        {"é中😀", U"é中😀"},
        {"\xE4\xB8", U"\xFFFD"},  // cut off
        {"\xE4\xB8中", U"\xFFFD中"},
        {"a\xFF\x80z", U"a\xFFFD\xFFFDz"},
        {"\xC0\x80\xED\xA0\x80", U"\xFFFD\xFFFD\xFFFD"},  // overlong, and half of a pair
    };

    for (const auto& [text, letters] : cases) {
        std::u32string read;
        for (size_t at = 0; at < text.size();) read += letterAt(text, at);
        EXPECT_EQ(read, letters) << text;
    }
}

TEST(Text, FitsItsBox) {
    const auto fit = [](const char* text, Size box, bool wrap) {
        const FittedText fitted = fitText(text, {.size = 20}, box, wrap);
        std::string all = std::to_string(int(fitted.font.size)) + " ";
        for (const Line& line : fitted.lines) {
            EXPECT_LE(line.width, box.width + .1);
            all.append(fitted.text, line.begin, line.end - line.begin).append("|");
        }
        return all;
    };
    EXPECT_EQ(fit("圣光骑士", {80, 30}, false), "20 圣光骑士|");
    EXPECT_EQ(fit("圣光骑士", {60, 30}, false), "15 圣光骑士|");
    EXPECT_EQ(fit("圣光骑士团的灯", {60, 30}, false), "14 圣光骑…|");
    EXPECT_EQ(fit("圣光骑士团的灯笼", {80, 50}, true), "20 圣光骑士|团的灯笼|");
    EXPECT_EQ(fit("圣光骑士团的灯笼在夜里", {80, 63}, true), "16 圣光骑士|团的灯笼|在夜里|");
    EXPECT_EQ(fit("圣光骑士团的灯笼在夜里照亮了整个城市", {80, 40}, true), "14 圣光骑士团|的灯笼在…|");
}
