#include "platform/crew.h"

#include <gtest/gtest.h>

#include <atomic>

TEST(Crew, HasDoneEverythingWhenItIsFinished) {
    std::atomic<int> done = 0;
    for (int round = 1; round <= 50; ++round) {
        for (int i = 0; i < 40; ++i)
            Crew::get().add([&done] {
                std::this_thread::yield();
                ++done;
            });
        Crew::get().finish();
        ASSERT_EQ(done, round * 40);
    }
}
