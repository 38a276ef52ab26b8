#include "platform/canvas.h"

#include <gtest/gtest.h>

// What was drawn, counted as design units are: from the bottom left.
struct Drawn {
    Canvas canvas;
    Bitmap bitmap;
    float density;

    Drawn(Size size, const std::function<void(Canvas&)>& draw, float density = 1) : density(density) {
        canvas.begin(size, density);
        draw(canvas);
        canvas.end();
        bitmap = canvas.read();
    }
    std::string at(float x, float y) const {
        const int column = int(x * density), row = bitmap.height - 1 - int(y * density);
        char text[7];
        const uint8_t* pixel = &bitmap.rgba[size_t(row * bitmap.width + column) * 4];
        snprintf(text, sizeof text, "%02X%02X%02X", pixel[0], pixel[1], pixel[2]);
        return text;
    }
    int bright() const {  // pixels
        int count = 0;
        for (size_t i = 0; i < bitmap.rgba.size(); i += 4) count += bitmap.rgba[i] > 127;
        return count;
    }
};

TEST(Canvas, Boxes) {
    const auto draw = [](Canvas& canvas) {
        canvas.rounded({10, 10, 80, 40}, 10, {255, 0, 0}, {0, 0, 255});
        canvas.pushClip({0, 0, 50, 100});
        canvas.rounded({20, 60, 60, 30}, 0, {0, 255, 0});
        canvas.popClip();
        canvas.save();
        canvas.opacity(.5f);
        canvas.transform(moved(95, 95) * turned(45));
        canvas.rounded({-4, -4, 8, 8}, 0, {255, 255, 255});
        canvas.restore();
    };
    for (const float density : {1.f, 1.5f, 3.f}) {
        const Drawn drawn({100, 100}, draw, density);
        EXPECT_EQ(drawn.bitmap.width, int(100 * density));
        EXPECT_EQ(drawn.at(11, 11), "000000") << density;                           // the corner is round
        EXPECT_NEAR(strtol(drawn.at(50, 20).c_str(), nullptr, 16) >> 16, 0x40, 3);  // a quarter of the way up
        EXPECT_EQ(drawn.at(49, 75), "00FF00");
        EXPECT_EQ(drawn.at(51, 75), "000000");  // cut
        EXPECT_EQ(drawn.at(95, 95), "808080");
        EXPECT_EQ(drawn.at(91, 91), "000000");  // turned: its corners point to the sides
    }
}

TEST(Canvas, Texts) {
    const auto inked = [](const TextLook& look, float density = 1) {
        return Drawn(
                   {100, 40},
                   [&](Canvas& canvas) {
                       canvas.text("生命 12", {4, 12}, {.size = 20}, look);
                   },
                   density)
            .bright();
    };
    const int plain = inked({});
    EXPECT_GT(plain, 250);
    EXPECT_NEAR(inked({}, 3), plain * 9, plain * 2);
    EXPECT_GT(inked({.outline = {}, .outlineWidth = 2}), plain * 2);
    EXPECT_GT(inked({.glow = {}, .glowWidth = 8}), plain * 2);
    EXPECT_GT(inked({.shadow = {}, .shadowBy = {0, -6}}), plain * 3 / 2);
}
