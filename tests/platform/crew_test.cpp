#include "platform/crew.h"

#include <gtest/gtest.h>

#include <atomic>
#include <future>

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

TEST(Crew, WorksBesideASingleProcessor) {  // a thread must do the task, since nobody waits for it
    std::promise<void> done;
    Crew crew(1);
    crew.addLast([&done] { done.set_value(); });
    EXPECT_EQ(done.get_future().wait_for(std::chrono::seconds(20)), std::future_status::ready);
}

TEST(Crew, FinishesWhatIsWantedNext) {
    for (int round = 0; round < 50; ++round) {
        std::atomic<int> left = 20, others = 0;
        for (int i = 0; i < 20; ++i) {
            Crew::get().addLast([&others] { ++others; });
            Crew::get().add([&left] {
                std::this_thread::yield();
                --left;
            });
        }
        Crew::get().finish(left);
        ASSERT_EQ(left, 0);
        Crew::get().finish();
        ASSERT_EQ(others, 20);
        ASSERT_FALSE(Crew::get().isBusy());
    }
}
