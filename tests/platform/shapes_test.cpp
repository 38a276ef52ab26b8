#include "platform/paint/shapes.h"

#include <gtest/gtest.h>

#include "platform/paint/color.h"

static Color pixel(const Bitmap& from, int x, int y) {
    const uint8_t* at = &from.rgba[(size_t(y) * size_t(from.width) + size_t(x)) * 4];
    return {at[0], at[1], at[2], at[3]};
}

TEST(Shapes, DrawGroupsWithRimAndSlots) {
    Drawing drawing(112, 112);
    const Transform middle = moved(56, 56);
    drawing.rim("item-gold", middle);
    drawing.draw("item-gold", middle);
    const Bitmap coin = drawing.paint();
    EXPECT_EQ(pixel(coin, 2, 2).a, 0) << "outside";
    const Color rim = pixel(coin, 8, 56), middleOf = pixel(coin, 56, 56);
    EXPECT_EQ(rim.r, 0xFF);
    EXPECT_EQ(rim.b, 0xE6);
    EXPECT_EQ(middleOf.a, 255);
    EXPECT_GT(middleOf.r, middleOf.b + 40) << "gold";

    Drawing head(20, 20);  // the middle of a forehead
    head.draw("face-0", moved(8, 185), {{{"skin", {0xB9, 0x7A, 0x56}}}});
    EXPECT_NEAR(pixel(head.paint(), 10, 10).r, 0xB9, 12);
}

TEST(Shapes, ColorsKeepTheirCharacter) {
    EXPECT_EQ(hexColor("FF9A8"), std::nullopt);
    const Color gold = *hexColor("FFC53D"), russet = shade(gold, -.62f), plum = shade(*hexColor("5CC6FF"), -.62f);
    EXPECT_GT(russet.r, russet.b + 40) << "yellows don't turn olive or plum";
    EXPECT_GT(plum.b, plum.g);
    // On paper bright colours become dark enough to read, but stay different. At night dark texts become lighter. On
    // pictures all colours stay as they are.
    EXPECT_LT(readable(*hexColor("F69D1E"), Ground::Paper).g, 0x60);
    EXPECT_EQ(readable(*hexColor("FFFFFF"), Ground::Paper).r, 0x4A);
    EXPECT_EQ(readable(*hexColor("4C4B56"), Ground::Paper).b, 0x22) << "one ink on paper";
    EXPECT_GT(readable(*hexColor("202020"), Ground::Night).r, 0x80);
    const Color violet = *hexColor("BE69FF");
    EXPECT_LT(readable(violet, Ground::Paper).b, 0xD0) << "it doesn't glare";
    EXPECT_GT(readable(violet, Ground::Night).g, 0x80) << "thin strokes want more light";
    EXPECT_EQ(readable(gold, Ground::Picture).g, gold.g);
}

// The painter needs one cell per pixel for a wide edge that is almost level. The shape must be complete at all
// densities.
TEST(Shapes, AreThereAtEveryDensity) {
    for (const float density : {1.f, 1.5f, 1.89f, 3.f}) {
        Drawing drawing(int(2160 * density), int(40 * density));
        drawing.fill("M0 10L2160 10.1L2160 30L0 30.1Z", scaled(density, density), {255, 0, 0}, {255, 0, 0});
        const Bitmap wide = drawing.paint();
        for (const float x : {1.f, 400.f, 1200.f, 2158.f})
            EXPECT_EQ(pixel(wide, int(x * density), int(20 * density)).a, 255) << density << " " << x;
    }
}

TEST(Shapes, LinesAreRoundAndWhole) {
    const auto clearIn = [](const std::string& path, float width, Point at) {
        Drawing drawing(100, 100);
        drawing.line(path, {}, width, {255, 0, 0});
        const Bitmap all = drawing.paint();
        Bitmap parts{100, 100, std::vector<uint8_t>(40000)};
        for (const int from : {0, 33, 66}) drawing.paint({parts, from, std::min(from + 33, 100)});
        EXPECT_EQ(pixel(parts, int(at.x), int(at.y)).a, pixel(all, int(at.x), int(at.y)).a) << path;
        return pixel(all, int(at.x), int(at.y)).a == 0;
    };

    const struct {
        const char* path;
        float width;
        std::vector<Point> drawn, clear;
    } lines[] = {
        {"M20 50L80 50", 20, {{12, 50}, {50, 42}, {87, 50}}, {{8, 50}, {50, 38}, {10, 41}}},
        {"M50 44C58 44 58 56 50 56C42 56 42 44 50 44Z", 40, {{50, 50}, {50, 28}, {69, 50}}, {{50, 18}, {80, 50}}},
        {"M20 20L80 20L80 80L20 80Z", 10, {{20, 50}, {20, 17}, {80, 83}}, {{50, 50}, {15, 15}, {12, 50}}},
        {"M20 50L80 50L20 51", 16, {{86, 50}, {50, 44}, {50, 56}}, {{90, 50}, {50, 40}}},
        {"M50 50L50 50", 20, {{50, 50}, {57, 50}}, {{62, 50}}},
    };

    for (const auto& line : lines) {
        for (const Point at : line.drawn) EXPECT_FALSE(clearIn(line.path, line.width, at)) << line.path << at.x;
        for (const Point at : line.clear) EXPECT_TRUE(clearIn(line.path, line.width, at)) << line.path << at.x;
    }
}
