/*
 * Runs queued actions in order until the frame's time is used up, then waits for the next frame
 * and goes on. The first call of InvokeAsync drains the queue. One that comes meanwhile only
 * changes the limit and waits for isInvoking to fall.
 */
#include "core/utils/FixedFrameTimeActionsInvoker.h"
#include "engine/Log.h"
#include <stdexcept>

namespace velmora {

void FixedFrameTimeActionsInvoker::EnqueueAction(std::function<void()> action) {
    if (!action) throw std::invalid_argument("action");
    actions.push_back(std::move(action));
}

Task<> FixedFrameTimeActionsInvoker::InvokeAsync(int maxMillisecondsPerFrame) {
    millisecondsPerFrame = std::chrono::milliseconds(maxMillisecondsPerFrame);
    if (isInvoking) {
        co_await Until([this] { return !isInvoking; });
        co_return;
    }
    // Clears isInvoking on every way out, also after a failed action; otherwise later calls would
    // wait forever.
    struct Run {
        bool& isOn;
        ~Run() { isOn = false; }
    } run{isInvoking = true};

    for (BeginFrame(); !actions.empty();) {
        // Taken out before it runs, so a failed action isn't tried again.
        auto action = std::move(actions.front());
        actions.pop_front();
        bool hasFailed = true;
        Log::Guarded([&] { action(), hasFailed = false; });
        if (hasFailed) co_return;
        // Looked at after the action: even with 0 ms one runs in each frame.
        if (Stopwatch::now() - currentFrameStart < millisecondsPerFrame) continue;
        co_await NextFrame();
        BeginFrame();
    }
}

/// Several runs in one frame share its time.
void FixedFrameTimeActionsInvoker::BeginFrame() {
    if (std::exchange(currentFrame, Clock::Frame()) != Clock::Frame()) currentFrameStart = Stopwatch::now();
}

}
