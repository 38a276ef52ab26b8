#include "kit/lamp.h"

#include "client.h"

TEST(Lamp, CirclesAndStopsOnItsTarget) {
    const struct {
        int from, target, first;
        size_t steps;
    } runs[] = {{1, 1, 3, 39}, {8, 1, 2, 32}, {1, 8, 3, 46}};
    Client client;
    for (const auto& run : runs) {
        std::vector<int> lit;
        int ends = 0;
        LampRun lamp(client.stage().root, 5, [&](int cell) { lit.push_back(cell); });
        lamp.run(run.from, run.target, 8, [&] { ends++; });
        client.advance(2);
        EXPECT_TRUE(lamp.running());
        client.advance(2);
        ASSERT_EQ(lit.size(), run.steps + 2);  // with the cell on which it starts, and the target once more
        EXPECT_EQ(lit[1], run.first);
        EXPECT_EQ(lit[run.steps], run.target);
        EXPECT_EQ(ends, 1);
    }
}

TEST(Lamp, ARunThatIsCutShortEndsOnce) {
    Client client;
    int lit = 0, ends = 0;
    LampRun lamp(client.stage().root, 4, [&](int cell) { lit = cell; });
    lamp.run(1, 99, 12, [&] { ends++; });
    lamp.finish();
    client.advance(5);
    lamp.finish();
    EXPECT_EQ(lit, 12);
    EXPECT_EQ(ends, 1);
}
