/*
 * Drives the invoker by hand: Frame moves the clock and resumes waiting tasks, and the count of
 * finished actions shows how far a run came.
 */
#include "core/utils/FixedFrameTimeActionsInvoker.h"
#include "engine/LogRecorder.h"
#include <gtest/gtest.h>

namespace velmora {

static void Frame() {
    Clock::Advance(0.02);
    Tasks::Update();
}

TEST(FixedFrameTimeActionsInvoker, DoesWhatItsShareOfTheFrameAllows) {
    FixedFrameTimeActionsInvoker invoker;
    int done = 0;
    for (int i = 0; i < 6; ++i) invoker.EnqueueAction([&] { ++done; });
    Task<> run = invoker.InvokeAsync(0);
    EXPECT_EQ(done, 1);
    Frame();
    EXPECT_EQ(done, 2);
    // Only the limit changes here. The waiting run reads it in the next frame, where the four
    // actions left fit into 60'000 ms.
    Task<> second = invoker.InvokeAsync(60'000);
    EXPECT_EQ(done, 2);
    Frame();
    EXPECT_EQ(done, 6);
    Frame();
    EXPECT_TRUE(run.IsDone() && second.IsDone() && !invoker.IsInvoking());
}

TEST(FixedFrameTimeActionsInvoker, KeepsTheRestWhenOneFails) {
    LogRecorder log;
    FixedFrameTimeActionsInvoker invoker;
    int done = 0;
    invoker.EnqueueAction([] { throw std::runtime_error("no state"); });
    invoker.EnqueueAction([&] { ++done; });
    // The first action throws, which ends this run with the second still queued.
    invoker.InvokeAsync(1000);
    EXPECT_EQ(done, 0);
    EXPECT_EQ(log.errors, 1);
    invoker.InvokeAsync(1000);
    EXPECT_EQ(done, 1);
    EXPECT_THROW(invoker.EnqueueAction(nullptr), std::invalid_argument);
}

}
