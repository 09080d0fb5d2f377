/*
 * Tests that a worker runs jobs on another thread and answers on the game thread, which
 * stepUntil() plays.
 */
#include "engine/base/worker.h"

#include <gmock/gmock.h>

#include <atomic>

#include "tests/io/game_thread.h"

namespace engine {
namespace {

TEST(WorkerTest, ResultsComeBackInOrderOnTheGameThread) {
    Worker worker;
    const auto game = std::this_thread::get_id();
    std::vector<int> results;
    for (int i = 1; i <= 3; ++i) {
        worker.run(
            [i, game] {
                EXPECT_NE(std::this_thread::get_id(), game);
                return i * i;
            },
            [&, i](int square) {
                EXPECT_EQ(std::this_thread::get_id(), game);
                results.push_back(square);
                // Started within an answer, this job is pending before the loop below looks again,
                // so the wait includes it.
                if (i == 3) worker.run([] {}, [&] { results.push_back(0); });
            });
    }
    EXPECT_EQ(worker.pending(), 3u);
    EXPECT_TRUE(stepUntil([&] { return worker.pending() == 0; }));
    EXPECT_THAT(results, testing::ElementsAre(1, 4, 9, 0));
}

TEST(WorkerTest, StoppingDropsAnswersAndWhatTheyHold) {
    const auto held = std::make_shared<int>(1);
    bool answered = false;
    {
        Worker worker;
        std::atomic<bool> started{false};
        // Waiting for `started` ensures that stop() meets a job already begun, whose answer may
        // even be posted.
        worker.run([&] { started = true; }, [held, &answered] { answered = true; });
        while (!started) std::this_thread::yield();
        worker.stop();
        EXPECT_EQ(worker.pending(), 0u);
        // One owner is left, so the dropped answer has released its copy.
        EXPECT_EQ(held.use_count(), 1);
        worker.run([] {}, [] {});  // starts again
        EXPECT_TRUE(stepUntil([&] { return worker.pending() == 0; }));
    }
    scheduler().runPosted();
    EXPECT_FALSE(answered);
}

}  // namespace
}  // namespace engine
