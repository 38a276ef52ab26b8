#include "platform/widgets/theme.h"

#include <gtest/gtest.h>

#include "platform/device/from_files.h"
#include "platform/xml.h"

// Returns the mistakes that are reported for this theme.
static std::string faultsOf(const char* text) {
    static std::string told;
    told.clear();
    onReport = [](const std::string& problem) { told += problem + "\n"; };
    useTheme(XmlFile("theme", text));
    const Look& look = lookOf("Button", "wide");  // a broken style must still be drawn
    EXPECT_LE(look.box.size(), 2u);
    onReport = nullptr;
    forgetFiles();
    return told;
}

TEST(Theme, TellsItsMistakesByFileAndLine) {
    const struct {
        const char *theme, *told;
    } cases[] = {
        {"<Theme><Button name='wide'/><Button/></Theme>", ""},
        {"<Theme>\n<Colors gold='FFD76'/>\n<Button name='wide'/><Button/></Theme>", "theme:2: no colour: gold=FFD76\n"},
        {"<Theme>\n<Box name='flat' layers='0 8 FFFFFF | 3 FFFFFF'/>\n\n<Button name='wide' box='flat' tone='none'/>"
         "<Button/></Theme>",
         "theme:2: no layer of a box:  3 FFFFFF\ntheme:4: no tone none\n"},
        {"<Theme>\n<Box name='flat' layers='0 8 pink'/><Button name='wide'/><Button/></Theme>",
         "theme:2: no colour: pink\n"},
        {"<Theme><Button/>\n<Button name='wide'/><Text name='wide'/>\n<Button name='wide'/></Theme>",
         "theme:3: a second Button wide, the first is at theme:2\n"},
        {"<Theme><Button/><Button name='wide'/><Box name='flat' layers='0 8 FFFFFF'/>\n"
         "<Box name='flat' layers='0 8 000000'/></Theme>",
         "theme:2: a second Box flat, the first is at theme:1\n"},
        {"<Theme>\n<Button", "theme:2: Error parsing start element tag\n"},  // and no other mistakes
    };

    for (const auto& one : cases) EXPECT_EQ(faultsOf(one.theme), one.told) << one.theme;
}

TEST(Theme, LastStyleCountsAndKindsHaveTheirOwn) {
    EXPECT_EQ(lookOf("Button", "primary small")["height"], "54");
    EXPECT_EQ(lookOf("Button", "primary").number("height"), 78);
    EXPECT_NE(lookOf("Text", "small")["size"], lookOf("Button", "small")["size"]);
    EXPECT_EQ(&lookOf("Button", "primary"), &lookOf("Button", "primary"));
    EXPECT_EQ(themeColor("n950@40")->a, 102);
    EXPECT_FALSE(themeColor("n950@400"));
}
