#include <gtest/gtest.h>

#include "kit/drawn_pictures.h"

TEST(Pictures, AreDrawnByTheirPath) {
    const auto same = [](const char* a, const char* b) { return drawnPicture(a, 1).rgba == drawnPicture(b, 1).rgba; };
    EXPECT_TRUE(same("res/icon/Item/item_8001.png", "res/icon/ItemSmall/itemsmall_8001.png")) << "gold is gold";
    EXPECT_FALSE(same("res/icon/Item/item_8001.png", "res/icon/Item/item_8002.png"));
    EXPECT_FALSE(same("quality_bg_4.png", "quality_bg_5.png"));
    EXPECT_TRUE(same("common_33.png", "res/icon/Race/race_1.png")) << "the first camp";

    const Bitmap small = drawnPicture("quality_bg_3.png", .5f), large = drawnPicture("quality_bg_3.png", 2);
    EXPECT_EQ(small.width * 4, large.width);
    for (const char* path : {"", "res/", ".png", "item_", "item_99999999999999999999.png", "skill_-3.png", "\xff\xfe"})
        EXPECT_GT(drawnPicture(path, 1).width, 0) << path;
}
