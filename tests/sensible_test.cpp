// The first day of the sensible player; tools/play --sensible has the long games.
#include "sensible.h"

#include "client.h"

// The first stages are easy. After that the heroes have to grow in between. At least half of the day's battles are won,
// and the features that are open on that day make progress.
TEST(SensiblePlayer, HasADayWorthPlaying) {
    Client tables;
    SensiblePlayer player;
    const SensiblePlayer::Day day = player.playDay();
    EXPECT_GE(day.stage, 15);
    EXPECT_LE(day.stage, 50);
    EXPECT_GE(day.level, 12);
    EXPECT_LE(day.level, 28);
    ASSERT_GE(player.story.size(), 20u);
    const auto lost = [&](size_t from, size_t to) {
        return std::count_if(player.story.begin() + ptrdiff_t(from), player.story.begin() + ptrdiff_t(to),
                             [](const std::string& battle) { return battle[0] == 'l'; });
    };
    EXPECT_EQ(lost(0, 4), 0);
    EXPECT_GE(lost(4, player.story.size()), 3);
    EXPECT_LE(lost(0, player.story.size()), int64_t(player.story.size()) / 2);
    for (const auto& [name, grown] : day.grown)
        if (name == "equipment" || name == "tower" || name == "artifacts") EXPECT_GT(grown, 0) << name;
}
